// Meals: food from the player's hand, or a ripe field.
#include "common/rules/Prices.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Farm.h"

namespace server {
namespace {

using namespace common;

void feedItem(Call& call) {
    const Id food = call.id("itemTypeId");
    // The game has taken the food out of its own count already.
    call.reload.add("updatedItems", ItemRecord{food, call.items.num(food)});
    auto [pet, type] = requestedPet(call);
    const CropType* crop = call.data.cropTypeList.find(food);
    const EtcItemType* item = call.data.itemTypeList.find(food);
    if (!crop || !item || item->nutritive <= 0) throw Refusal{"not found item"};
    if (isBaby(pet, type) || pet.state != PetState::IDLE) throw Refusal{"argument"};
    call.items.take(food, 1);
    completeMeal(pet, crop->woolTimeAdd);
    pet.lastFeedCrop = food;
    pet.lastFeedStartAt = pet.lastFeedCompleteAt = dateText(call.now());
    pet.passFeedStart = 0;
    pet.wishItem = newWish(call, call.player);
    call.save(pet);
}

void feedPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    // Only friends may be stolen from.
    if (call.id("fieldUserId") != call.player) throw Refusal{"not found friendAp"};
    auto field = call.storage.find<FieldRecord>(call.player, call.id("fieldId"));
    if (!field) throw Refusal{"not found field"};
    settleField(call, *field);
    call.reload.add("updatedFields", *field);
    if (field->state != FieldState::BEARED) throw Refusal{"state must be growing or beared"};
    const bool isHome = pet.currentUserId == call.player;
    if (!isHome || isBaby(pet, type) || !isHungry(pet, type) || pet.state != PetState::IDLE)
        throw Refusal{"argument"};

    pet.state = PetState::EAT;
    pet.currentFieldId = field->fieldId;
    pet.lastFeedCrop = field->cropTypeId;
    pet.passFeedStart = 0;
    pet.lastFeedStartAt = dateText(call.now());
    pet.stealState = PetStealState::NONE;
    call.save(pet);

    field->state = FieldState::INTERRUPTED;
    field->passUpdatedAt = 0;
    field->attachedUserId = pet.userId;
    field->attachedFarmId = pet.farmId;
    field->attachedPetId = pet.petId;
    call.save(*field);
}

// The game asks for any pet that it sees when its meal is over by its own clock.
void getPet(Call& call) {
    const Id owner = call.id("userId"), petId = call.id("petId");
    auto pet = call.storage.find<PetRecord>(owner, petId);
    if (!pet || pet->farmId != call.id("farmId")) throw Refusal{"not found pet"};
    if (auto field = call.storage.find<FieldRecord>(pet->currentUserId, pet->currentFieldId)) {
        settleField(call, *field);
        call.answer.add("updatedFields", *field);
        pet = call.storage.find<PetRecord>(owner, petId);
    }
    call.answer.add("updatedPets", *pet);
}

void useMagicToEat(Call& call) {
    FieldRecord field = requestedField(call);
    if (field.state == FieldState::INTERRUPTED) {
        const int rest = stateDuration(field, call.data).value_or(0) - field.passUpdatedAt;
        call.items.take(ItemType::CASH, getRequireMagicNum(rest));
        endMeal(call, field);
    }
    call.answer.add("updatedFields", field);
}

constexpr Endpoint ENDPOINTS[] = {
    {"feedItem.php", feedItem},
    {"feedPet.php", feedPet},
    {"getPet.php", getPet, ""},
    {"useMagicToEat.php", useMagicToEat},
};

}

extern const Feature PET_MEALS{.endpoints = ENDPOINTS};

}
