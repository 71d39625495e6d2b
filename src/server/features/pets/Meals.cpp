// Meals: food from the player's hand, or a ripe field.
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Settings.h"
#include "common/rules/Prices.h"
#include "server/content/Content.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/FriendPoints.h"
#include "server/model/Friendship.h"
#include "server/model/Outbox.h"
#include "server/model/StealLog.h"

namespace server {
namespace {

using namespace common;

void feedItem(Call& call) {
    const Id food = call.id("itemTypeId");
    call.tellCountIfRefused(food);
    auto [pet, type] = requestedPet(call);
    const CropType* crop = call.data.cropTypeList.find(food);
    const EtcItemType* item = call.data.itemTypeList.find(food);
    if (!crop || !item || item->nutritive <= 0) throw Refusal{NOT_FOUND_ITEM};
    if (isBaby(pet, type) || pet.state != PetState::IDLE)
        throw Refusal{ARGUMENT, "the sheep is a lamb or busy"};
    call.items.take(food, 1);
    completeMeal(pet, crop->woolTimeAdd);
    pet.lastFeedCrop = food;
    pet.lastFeedStartAt = pet.lastFeedCompleteAt = dateText(call.now());
    pet.passFeedStart = 0;
    pet.wishItem = newWish(call, call.player);
    call.save(pet);
}

bool isGuarded(Call& call, const FieldRecord& field) {
    return std::ranges::any_of(call.storage.all<DecoRecord>(field.userId), [&](const DecoRecord& deco) {
        const DecoType* type = call.data.typeOf(deco);
        return type && deco.x >= 0 && isGuarding(deco, *type, field);
    });
}

// Whether the player has no other sheep at home. Always false for a neighbour, whose farm may be laid out
// only in part.
bool isLastAtHome(Call& call) {
    const auto isPlayer = [&](const Neighbour& one) { return one.user.userId == call.player; };
    return petsAtHome(call, call.player).size() <= 1 &&
           std::ranges::none_of(call.world.content.neighbours, isPlayer);
}

// A friend may be robbed once a day, but not a beginner, of a candy field, or under the eyes of a guard.
void steal(Call& call, PetRecord& pet, FieldRecord& field) {
    const Id host = field.userId;
    if (!areFriends(call, call.player, host)) throw Refusal{NO_LONGER_FRIENDS};
    if (isProtected(call, host, &NewbieAdvantage::N2) || field.fieldTypeId != FIELD_TYPE_GOLD ||
        isGuarded(call, field))
        throw Refusal{CANNOT_STEAL_THERE};
    spendPoint(call, call.player, host, &FriendPointsRecord::feed);
    if (isLastAtHome(call)) throw Refusal{LAST_PET};
    beginMeal(call, pet, field);
    logTheft(call, pet, field);
    notifyFarm(call, host, field);
    notifyFarm(call, host, pet);
    notifyFarm(call, call.player, pet);
}

void feedPet(Call& call) {
    auto [pet, type] = requestedPet(call);
    FieldRecord field = requestedField(call, call.id("fieldUserId"));
    if (!isRipe(field)) throw Refusal{FIELD_HAS_CHANGED};
    const bool isHome = pet.currentUserId == call.player;
    if (!isHome || isBaby(pet, type) || !isHungry(soon(pet), type) || pet.state != PetState::IDLE)
        throw Refusal{ARGUMENT, "the sheep isn't hungry at home"};
    if (field.userId != call.player) return steal(call, pet, field);
    beginMeal(call, pet, field);
}

// The game asks for any pet on the shown farm whose meal is over by the game's clock.
void getPet(Call& call) { addCurrentPet(call, call.id("userId"), call.id("petId")); }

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
