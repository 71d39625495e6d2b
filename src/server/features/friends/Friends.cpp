// How the player's friends are doing this week.
#include "common/records/FriendScore.h"
#include "server/core/Feature.h"
#include "server/model/FriendPoints.h"
#include "server/model/Friendship.h"
#include "server/model/WeeklyScore.h"

namespace server {
namespace {

// A game that has just logged in lists no friends yet: it gets them all. Strangers are left out.
void getFriendScoreList(Call& call) {
    const std::vector<Id> asked = call.ids("friendList");
    std::vector<common::FriendScoreRecord> rows;
    for (const Id& id : friendsOf(call, call.player)) {
        if (!asked.empty() && std::ranges::count(asked, id) == 0) continue;
        rows.push_back(
            {id, weeklyScoreOf(call, id).score, friendPoints(call, call.player, id), lastLoginOf(call, id)});
    }
    call.answer.set("friendScoreList", rows);
}

constexpr Endpoint ENDPOINTS[] = {{"getFriendScoreList.php", getFriendScoreList}};

}

extern const Feature FRIENDS{.endpoints = ENDPOINTS};

}
