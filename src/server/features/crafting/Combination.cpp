// Turning a pet into another breed.
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

constexpr int DRAWS = 1'000'000;

// Holds both for the pet to be changed and for pets that are given away as a cost.
bool isIdleAtHome(const PetRecord& pet) {
    return !pet.inInventory && pet.sheepartId == 0 && !isAway(pet) && pet.state != PetState::EAT;
}

// Removes the first matches that storage yields. With an amount of 3 and two matches, 1 remains
// and the request is refused after two removals, so this relies on a refusal being rolled back.
template <class Record> void giveAway(Call& call, int amount, const auto& matches) {
    for (const Record& record : call.storage.all<Record>(call.player)) {
        if (amount <= 0 || !matches(record)) continue;
        call.remove(record);
        --amount;
    }
    if (amount > 0) throw Refusal{NOT_ENOUGH_ITEM};
}

void pay(Call& call, const PriceRow& cost, const PetRecord& chosen) {
    if (cost.attr == Attr::DECO)
        giveAway<DecoRecord>(call, cost.amount,
                             [&](const DecoRecord& deco) { return deco.decoTypeId == cost.id; });
    else if (cost.attr == Attr::PET)
        giveAway<PetRecord>(call, cost.amount, [&](const PetRecord& pet) {
            // The chosen pet may be of the very breed that the cost asks for. It has to survive
            // the payment, since it becomes the result.
            return pet.petTypeId == cost.id && pet.petId != chosen.petId && isIdleAtHome(pet);
        });
    else
        call.items.take(cost.id, cost.amount);
}

// A lost draw is an error that is not rolled back: recipe and costs are spent.
void doCombinationPet(Call& call) {
    const EtcItemType* recipe = call.data.itemTypeList.find(call.id("combinationId"));
    auto pet = call.storage.find<PetRecord>(call.player, call.id("petId"));
    const PetType* breed = pet ? call.data.typeOf(*pet) : nullptr;
    // Tested ahead of the other conditions, so that a pet that is away gets its own error code.
    if (pet && isAway(*pet)) throw Refusal{PET_IS_AWAY};
    // The order matters: a breed exists only if the pet was found, so testing it first keeps the
    // uses of the pet and breed after it from reaching a null.
    if (!recipe || !recipe->isCombination || isLock(recipe->lockBy, call) || !breed || !isIdleAtHome(*pet) ||
        getPetGradeFromExp(pet->quality, breed->maxQuality, breed->rareness) < breed->rareness)
        throw Refusal{ARGUMENT, "the sheep or the recipe isn't ready"};
    const auto page = std::ranges::find_if(recipe->codi, [&](const RecipePage& one) {
        return one.src == breed->id && one.dst == call.id("dstPetTypeId");
    });
    const PetType* result = page == recipe->codi.end() ? nullptr : call.data.petTypeList.find(page->dst);
    if (!result) throw Refusal{ARGUMENT, "no such page in the recipe"};

    call.items.take(recipe->id, 1);
    for (const PriceRow& cost : page->cost) pay(call, cost, *pet);
    // The probability is a fraction: at 0.3 every draw from 300,000 upwards loses.
    if (call.random(DRAWS) >= page->probability * DRAWS) {
        // The error is written into the answer by hand, because throwing a Refusal would give the
        // recipe and the costs back.
        call.answer.set("state", "error");
        call.answer.set("error", COMBINATION_FAILED);
        call.didNothing = true;
        return;
    }
    pet->petTypeId = result->id;
    // The new pet counts as fully grown at once. A pet that already has more growth points than
    // the new breed needs keeps them.
    pet->growPoint = std::max(pet->growPoint, result->maxGrowPoint);
    pet->quality = 0;
    call.save(*pet);
    collect(call, result->id);
}

constexpr Endpoint ENDPOINTS[] = {{"doCombinationPet.php", doCombinationPet}};

}

extern const Feature COMBINATION{.endpoints = ENDPOINTS};

}
