// Helping with the crops and pets of other players, and the owner's thanks.
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Deadlines.h"
#include "server/model/FriendPoints.h"
#include "server/model/Outbox.h"
#include "server/model/Requests.h"
#include "server/model/WeeklyScore.h"

namespace server {
namespace {

using namespace common;

struct HelpSettings {
    static constexpr const char* FILE = "help.json";

    int exp = 0, weeklyScore = 0; // what the helper gains

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::exp>("exp"), member<&R::weeklyScore>("weeklyScore")};
};

// --- The helper

// The owner of the farm, which is brought up to date. Beginners are left to themselves.
Id requestedHost(Call& call) {
    const Id host = call.id("recverId");
    if (host == call.player || isProtected(call, host, &NewbieAdvantage::N4))
        throw Refusal{ARGUMENT, "the host takes no help"};
    settleFarm(call, host);
    return host;
}

// The host's pet that a command names. A refusal tells the game how it is now.
RequestedPet petOfHost(Call& call) {
    const Id host = requestedHost(call), petId = call.id("petId");
    call.ifRefused.emplace_back([=](Call& news) { addCurrentPet(news, host, petId); });
    const auto pet = call.storage.find<PetRecord>(host, petId);
    if (!pet || pet->currentUserId != host || pet->inInventory || pet->sheepartId != 0)
        throw Refusal{ARGUMENT, "the sheep isn't there"};
    const PetType* type = call.data.typeOf(*pet);
    if (!type) throw Refusal{NOT_FOUND_PET_TYPE_INFO};
    return {*pet, *type};
}

// Pays for the help with a point, rewards it, and marks the pet or field with the helper.
template <class Record> void saveHelped(Call& call, Record record) {
    spendPoint(call, call.player, record.userId, &FriendPointsRecord::help);
    const auto& reward = call.settings<HelpSettings>();
    call.items.add(ItemType::EXP, reward.exp);
    addFriendScore(call, call.player, reward.weeklyScore);
    record.helpFriendUserId = call.player;
    call.save(record);
    notifyFarm(call, record.userId, record);
}

// The helper's game holds the requests of the farm on screen, so it is told too.
void leaveRequest(Call& call, const Id& host, const std::string& type) {
    call.answer.add("updatedRequests", addRequest(call, {host, call.player, type}));
}

void helpFriendCrop(Call& call) {
    FieldRecord field = requestedField(call, requestedHost(call));
    if (field.state != FieldState::WITHERED)
        throw Refusal{field.helpFriendUserId == -1 ? FIELD_HAS_CHANGED : ALREADY_HELPED};
    field.state = FieldState::BEARED;
    field.passUpdatedAt = 0;
    saveHelped(call, field);
    leaveRequest(call, field.userId, RequestType::help(field));
}

void helpBathFriendPet(Call& call) {
    auto [pet, type] = petOfHost(call);
    if (!isDirty(soon(pet), type)) throw Refusal{ALREADY_HELPED};
    if (isBaby(pet, type) || pet.state == PetState::EAT) throw Refusal{ARGUMENT, "the sheep takes no bath"};
    pet.passBath = 0;
    pet.lastBathAt = dateText(call.now());
    saveHelped(call, pet);
}

// Only the owner can give the last milk, which makes a lamb a sheep.
void helpJjujjuFriendPet(Call& call) {
    auto [pet, type] = petOfHost(call);
    const std::string request = RequestType::jjujju(pet);
    const bool awaitsThanks =
        std::ranges::count(requestsOf(call, pet.userId), request, &RequestInfo::requestType);
    if (awaitsThanks || !isBaby(pet, type) || !isHungry(soon(pet), type)) throw Refusal{ALREADY_HELPED};
    if (pet.state == PetState::ILL || pet.growPoint + 1 >= type.maxGrowPoint)
        throw Refusal{ARGUMENT, "the lamb takes no milk of a friend"};
    ++pet.growPoint;
    pet.passFeedComplete = 0;
    pet.lastFeedCompleteAt = dateText(call.now());
    saveHelped(call, pet);
    leaveRequest(call, pet.userId, request);
}

// --- The owner

template <class Record> void saveThanked(Call& call, Record record, const std::string& request) {
    call.didNothing = std::exchange(record.helpFriendUserId, -1) == -1;
    call.save(record);
    notifyFarm(call, call.player, record);
    dropRequests(call, call.player, request);
}

void checkHelpFriendPet(Call& call) {
    const PetRecord pet = requestedPet(call).pet;
    saveThanked(call, pet, RequestType::jjujju(pet));
}

void checkHelpFriendSlot(Call& call) {
    FieldRecord field = requestedField(call);
    // From now on the revived crop stays fresh as long as any other: without thanks it withers sooner.
    if (field.helpFriendUserId != -1 && field.state == FieldState::BEARED) field.passUpdatedAt = 0;
    saveThanked(call, field, RequestType::help(field));
}

// A crop that is gone can't be thanked for, and its request would keep the field out of the clean mode for
// ever.
void dropRequestOfEmptyField(Call& call, std::string_view endpoint) {
    if (endpoint != "harvestCrop.php" && endpoint != "clearCrop.php" && endpoint != "sellField.php") return;
    dropRequests(call, call.player, RequestType::help({.farmId = FARM_ID, .fieldId = call.id("fieldId")}));
}

void addToVisit(Call& call, const Id& owner) {
    call.answer.set("updatedfriendAp", friendPoints(call, call.player, owner));
}

void load(Content& content) {
    content.load<FriendPointSettings>();
    content.load<HelpSettings>();
}

constexpr Endpoint ENDPOINTS[] = {
    {"helpFriendCrop.php", helpFriendCrop, "senderId"},
    {"HelpBathFriendPet.php", helpBathFriendPet, "senderId"},
    {"HelpJJujjuFriendPet.php", helpJjujjuFriendPet, "senderId"},
    {"checkHelpFriendPet.php", checkHelpFriendPet},
    {"checkHelpFriendSlot.php", checkHelpFriendSlot},
};

}

extern const Feature HELP{
    .endpoints = ENDPOINTS, .load = load, .addToVisit = addToVisit, .afterRequest = dropRequestOfEmptyField};

}
