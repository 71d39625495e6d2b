// Caring for sheep: a touch, a bath, milk, medicine and shears.
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Deadlines.h"

namespace server {
namespace {

using namespace common;

struct CareSettings {
    static constexpr const char* FILE = "care.json";

    int careExp = 0; // for a touch or a bath
    // What one serving of milk adds to a lamb's growPoint.
    int growPointPerMilk = 0;
    int qualityPerWool = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::careExp>("careExp"),
        member<&R::growPointPerMilk>("growPointPerMilk"),
        member<&R::qualityPerWool>("qualityPerWool"),
    };
};

// The lamb of a mystery box draws its breed when it has grown up.
void openBox(Call& call, PetRecord& pet) {
    const MysteryBoxType* box = call.data.mysteryBoxTypeList.find(pet.petTypeId);
    // A pet that never was a box, or whose box lists no breeds, stays as it is. The test for an
    // empty list also keeps the random index below it within range.
    if (!pet.wasBox || !box || box->changeTo.empty()) return;
    const auto& content = box->changeTo[static_cast<std::size_t>(call.random(box->changeTo.size()))];
    const PetType* type = call.data.petTypeList.find(content.petTypeId);
    if (!type) return;
    pet.petTypeId = type->id;
    // Points are raised to the new breed's maximum but never lowered: 40 points with a maximum of
    // 60 become 60, while 80 stay 80.
    pet.growPoint = std::max(pet.growPoint, type->maxGrowPoint);
    collect(call, type->id);
}

void touchPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    // A touch too early isn't refused, only left without effect: with an interval of 60, a
    // passTouch of 60 is still too early and 61 earns experience.
    call.didNothing = isBaby(pet, type) || soon(pet).passTouch <= type.touchInterval;
    if (!call.didNothing) {
        pet.passTouch = 0;
        pet.lastTouchAt = dateText(call.now());
        call.items.add(ItemType::EXP, call.settings<CareSettings>().careExp);
    }
    call.save(pet);
}

void bathPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    if (isBaby(pet, type)) throw Refusal{ARGUMENT, "lambs take no bath"};
    call.didNothing = !isDirty(soon(pet), type);
    // A clean sheep brings no experience, but its time since the last bath starts again all the
    // same.
    if (!call.didNothing) call.items.add(ItemType::EXP, call.settings<CareSettings>().careExp);
    pet.passBath = 0;
    pet.lastBathAt = dateText(call.now());
    call.save(pet);
}

void jjujjuPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    if (!isBaby(pet, type) || !isHungry(soon(pet), type)) throw Refusal{ARGUMENT, "no hungry lamb"};
    pet.growPoint += call.settings<CareSettings>().growPointPerMilk;
    pet.passFeedComplete = 0;
    pet.lastFeedCompleteAt = dateText(call.now());
    // The pet was a lamb before this milk, so this holds only for the serving that makes it an
    // adult. openBox may change petTypeId, yet type still refers to the old breed.
    if (!isBaby(pet, type)) openBox(call, pet);
    call.save(pet);
}

void healPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    if (pet.state != PetState::ILL && pet.state != PetState::SCOLDED)
        throw Refusal{ARGUMENT, "the sheep isn't ill"};
    pet.state = PetState::IDLE;
    pet.passIll = 0;
    call.save(pet);
}

void harvestWool(Call& call) {
    auto [pet, type] = requestedPet(call);
    if (!isReadyToCut(soon(pet), type, call.data)) throw Refusal{ARGUMENT, "the wool isn't ready"};
    // Worked out first, because the next two lines change the record it is read from.
    const Wool wool = woolOf(pet, type, call.data);
    // Only the growth that this wool needed is taken off, so the surplus counts for the next: 130
    // less 100 leaves 30.
    pet.woolGrowingTime -= wool.growingTime;
    pet.quality = std::min(pet.quality + call.settings<CareSettings>().qualityPerWool, type.maxQuality);
    call.items.add(ItemType::MONEY, wool.price);
    call.items.add(ItemType::EXP, wool.exp);
    call.items.add(woolDrops(pet, type, call.data));
    call.save(pet);
}

constexpr Endpoint ENDPOINTS[] = {
    {"touchPet.php", touchPet, "actorUserId"},
    {"bathPet.php", bathPet},
    {"jjujjuPet.php", jjujjuPet, "actorUserId"},
    {"healPet.php", healPet, "healUserId"},
    {"harvestWool.php", harvestWool},
};

}

extern const Feature PET_CARE{.endpoints = ENDPOINTS, .load = loadSettings<CareSettings>};

}
