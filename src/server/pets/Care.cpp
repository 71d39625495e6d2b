// Caring for sheep: a touch, a bath, milk, medicine and shears.
#include "server/pets/Care.h"
#include "server/pets/Pet.h"

namespace server {

using namespace common;

namespace {

// A box shows what it hid when its lamb has grown up.
void openBox(Call& call, PetRecord& pet) {
    const MysteryBoxType* box = call.data.mysteryBoxTypeList.find(pet.petTypeId);
    // The list must hold something before the next line draws an index from its size.
    if (!pet.wasBox || !box || box->changeTo.empty()) return;
    const auto& content = box->changeTo[static_cast<std::size_t>(call.random(box->changeTo.size()))];
    const PetType* type = call.data.petTypeList.find(content.petTypeId);
    if (!type) return;
    pet.petTypeId = type->id;
    // Grown up as a box, the pet must not fall short of its new type: 50 points become 80 if that
    // is the type's maximum, while 90 stay.
    pet.growPoint = std::max(pet.growPoint, type->maxGrowPoint);
    // A type already collected is neither saved nor announced again.
    if (call.storage.find<PetCollectionRecord>(call.player, type->id)) return;
    const PetCollectionRecord entry{call.player, type->id, dateText(call.now())};
    call.storage.save(call.player, entry);
    call.answer.add("updatedPetCollection", entry);
}

}

void touchPet(Call& call) {
    auto [pet, type] = askedPet(call);
    // The interval must be exceeded, not just reached. A touch that comes too early is no error:
    // the pet goes back unchanged and without EXP.
    if (!isBaby(pet, type) && pet.passTouch > type.touchInterval) {
        pet.passTouch = 0;
        pet.lastTouchAt = dateText(call.now());
        call.items.add(ItemType::EXP, call.settings.careExp);
    }
    changed(call, pet);
}

void bathPet(Call& call) {
    auto [pet, type] = askedPet(call);
    if (isBaby(pet, type)) throw Refusal{"argument"};
    // Asked before the bath time is reset below, as a clean pet may be bathed too but earns
    // nothing.
    if (isDirty(pet, type)) call.items.add(ItemType::EXP, call.settings.careExp);
    pet.passBath = 0;
    pet.lastBathAt = dateText(call.now());
    changed(call, pet);
}

void jjujjuPet(Call& call) {
    auto [pet, type] = askedPet(call);
    if (!isBaby(pet, type) || !isHungry(pet, type)) throw Refusal{"argument"};
    pet.growPoint += call.settings.growPointPerMilk;
    pet.passFeedComplete = 0;
    pet.lastFeedCompleteAt = dateText(call.now());
    // The pet was a baby at the check above, so this holds just for the milk that ends its
    // childhood, and a box opens once.
    if (!isBaby(pet, type)) openBox(call, pet);
    changed(call, pet);
}

void healPet(Call& call) {
    auto [pet, type] = askedPet(call);
    if (pet.state != PetState::ILL && pet.state != PetState::SCOLDED) throw Refusal{"argument"};
    pet.state = PetState::IDLE;
    pet.passIll = 0;
    changed(call, pet);
}

void harvestWool(Call& call) {
    auto [pet, type] = askedPet(call);
    if (!isReadyToCut(pet, type, call.data)) throw Refusal{"argument"};
    // Worked out before the pet changes, so price and EXP belong to the pet as it stood when it
    // was shorn.
    const Wool wool = woolOf(pet, type, call.data);
    // Takes off only what this wool needed: of 130 grown, a wool of 100 leaves 30 for the next.
    pet.woolGrowingTime -= wool.growingTime;
    pet.quality = std::min(pet.quality + call.settings.qualityPerWool, type.maxQuality);
    call.items.add(ItemType::MONEY, wool.price);
    call.items.add(ItemType::EXP, wool.exp);
    call.items.add(type.dropItem.harvest);
    changed(call, pet);
}

}
