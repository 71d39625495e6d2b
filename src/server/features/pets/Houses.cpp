// Pets that live in buildings. A move that has been made already is answered "ok" and changes nothing.
#include "common/records/types/Deco.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/BattleTeam.h"

namespace server {
namespace {

using namespace common;

// The pet that the request names, wherever it is.
PetRecord namedPet(Call& call) {
    // Unlike requestedPet, this also finds a pet in a building or in stock, so that a repeated
    // move can be recognised. It doesn't settle the pet's meal.
    const auto pet = call.storage.find<PetRecord>(call.player, call.id("petId"));
    if (!pet || call.id("userId") != call.player) throw Refusal{NOT_FOUND_PET};
    return *pet;
}

int roomsOf(Call& call, const Id& decoId) {
    const auto building = call.storage.find<DecoRecord>(call.player, decoId);
    const DecoType* type = building ? call.data.typeOf(*building) : nullptr;
    if (!type || type->type != ItemCategory::SHEEPART || building->state != DecoState::COMPLETE)
        throw Refusal{ARGUMENT, "no finished sheep house"};
    return type->population;
}

void moveToSheepart(Call& call) {
    // This must come before requestedPet, which refuses a pet that already lives in a building: a
    // repeated request would then fail instead of being answered.
    call.didNothing = namedPet(call).sheepartId != 0;
    if (call.didNothing) return;
    PetRecord pet = requestedPet(call).pet;
    const Id decoId = call.id("decoId");
    const auto pets = call.storage.all<PetRecord>(call.player);
    // The newcomer isn't counted yet: a house with a population of 3 accepts it beside 2 others
    // and refuses it beside 3.
    if (std::ranges::count(pets, decoId, &PetRecord::sheepartId) >= roomsOf(call, decoId))
        throw Refusal{NO_INVENTORY_CAPACITY};
    if (pet.currentUserId != call.player) throw Refusal{NOT_FOUND_PET};
    if (pet.state == PetState::EAT) throw Refusal{PET_IS_EATING};
    if (isInBattleTeam(call, pet.petId)) throw Refusal{ARGUMENT, "the sheep is in the battle team"};
    // The pet itself is among those counted, so at least one other has to stay behind at home.
    if (petsAtHome(call, call.player).size() <= 1) throw Refusal{LAST_PET};
    call.answer.add("removedPets", pet);
    pet.sheepartId = decoId;
    call.save(pet);
}

void moveOutSheepart(Call& call) {
    PetRecord pet = namedPet(call);
    call.didNothing = pet.sheepartId == 0;
    if (call.didNothing) return;
    // Looked at only for a pet that really leaves a building, since it will need a place on the
    // farm.
    if (roomOn(call, call.player) < 1) throw Refusal{OVER_POPULATION};
    call.answer.add("removedSheepartPets", pet);
    pet.sheepartId = 0;
    call.save(pet);
}

constexpr Endpoint ENDPOINTS[] = {
    {"moveToSheepart.php", moveToSheepart},
    {"moveOutSheepart.php", moveOutSheepart},
};

}

extern const Feature PET_HOUSES{.endpoints = ENDPOINTS};

}
