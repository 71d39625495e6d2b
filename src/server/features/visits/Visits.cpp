// Visits to other players and to the farms of the story.
#include "common/records/Guest.h"
#include "common/records/types/Farm.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Farm.h"
#include "server/model/WeeklyScore.h"

namespace server {
namespace {

using namespace common;

constexpr std::size_t MOST_GUESTS = 100; // that one request asks for

// What everybody may know of a player.
struct PublicUser {
    Id userId;
    std::string name, thumbnailURL;
    Id farmId;
    int level = 1;
    std::string externalId, state;
    bool tutorialDone = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::farmId>("farmId"),
        member<&R::level>("level"),
        member<&R::externalId>("externalId"),
        member<&R::state>("state"),
        member<&R::tutorialDone>("tutorialDone"),
    };
};

UserRecord findHost(Call& call) {
    const std::string word = call.text("externalId");
    auto byWord = call.storage.marked<UserRecord>(word);
    if (byWord.empty()) byWord = call.storage.marked<UserRecord>(asFarmAddress(word));
    const auto user = byWord.empty() ? call.storage.find<UserRecord>(call.id("friendId")) : byWord[0];
    if (!user || !user->tutorialDone) throw Refusal{NO_FRIEND};
    const auto account = call.storage.find<AccountRecord>(user->userId);
    if (account && isRemoved(*account)) throw Refusal{NO_FRIEND};
    return *user;
}

void addLists(Call& call, const Id& owner) {
    settleFarm(call, owner);
    for (const Feature* feature : features())
        if (feature->addToVisit) feature->addToVisit(call, owner);
}

void getFriendData(Call& call) {
    const UserRecord host = call.encrypted(findHost(call));
    const Id owner = host.userId;
    call.didNothing = owner == call.player;
    for (const Feature* feature : features())
        if (feature->beforeVisit) feature->beforeVisit(call, owner);
    call.answer.set("user", PublicUser{owner, host.name, host.thumbnailURL, host.farmId, host.level,
                                       host.externalId, host.state, host.tutorialDone});
    call.answer.set("weeklyFriendScore", weeklyScoreOf(call, owner));
    call.answer.set("farmList", call.storage.all<FarmRecord>(owner));
    call.answer.set("updatedFarms", call.storage.all<FarmRecord>(owner));
    addLists(call, owner);
}

// The farms of the story live in the game; the server counts the visit.
void npcFarmVisit(Call& call) {
    if (!call.data.npcFarmList.find(call.id("npcId"))) throw Refusal{NO_FRIEND};
}

// What others have done on the farm that the player looks at. Repeated records are harmless, so the game
// gets the whole farm. On the farms of the story nobody else does anything.
void checkCurrentFarmFriendAction(Call& call) {
    const Id owner = call.id("userId");
    if (call.storage.find<UserRecord>(owner)) addLists(call, owner);
    // Nobody else changes the player's decorations, and a redraw would put back the one that they are moving.
    if (owner == call.player) call.answer.setEmpty("updatedDecos");
}

void getGuestListInfo(Call& call) {
    std::vector<GuestInfo> guests;
    std::vector<Id> asked = call.ids("guestList");
    if (asked.size() > MOST_GUESTS) asked.resize(MOST_GUESTS);
    for (const Id& id : asked) {
        const auto guest = call.storage.find<UserRecord>(id);
        if (!guest) continue;
        const UserRecord shown = call.encrypted(*guest);
        guests.push_back({id, shown.name, shown.thumbnailURL});
    }
    call.answer.set("guestList", guests);
}

void addToLogin(Call& call) { call.answer.set("weeklyFriendScore", weeklyScoreOf(call, call.player)); }

constexpr Endpoint ENDPOINTS[] = {
    {"getFriendData.php", getFriendData, "userId", false},
    {"npcFarmVisit.php", npcFarmVisit, "userId", false},
    {"checkCurrentFarmFriendAction.php", checkCurrentFarmFriendAction, "connectUserId"},
    {"getGuestListInfo.php", getGuestListInfo, ""},
};

}

extern const Feature VISITS{.endpoints = ENDPOINTS, .addToLogin = addToLogin};

}
