// The two rankings of the charm battle, and the simulated teams in them.
#include "common/splitIds.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/battle/Standing.h"

#include <set>

namespace server {
namespace {

using namespace common;

constexpr int TOP_ROWS = 100;
constexpr std::string_view TEAMS_ENTERED = "day of the ranked teams";

// Enters the simulated teams once a day, so that they follow the content.
void enterRankedTeams(Call& call) {
    const int today = dayOf(call.now());
    const auto& teams = call.settings<BattleSettings>().rankedTeams;
    if (teams.empty() || call.storage.counter(TEAMS_ENTERED) == today) return; // empty: an unreadable file?
    call.storage.setCounter(TEAMS_ENTERED, today);
    for (const RankedTeam& team : teams) {
        auto standing = call.storage.find<BattleStanding>(team.userId).value_or(BattleStanding());
        if (!standing.team.empty()) continue; // a player has taken the neighbour's account over
        standing.userId = team.userId;
        standing.score = team.score;
        standing.isRanked = findContestant(call, team.userId).has_value();
        call.storage.save(team.userId, standing);
    }
}

// Whether this is a simulated team that is no longer in the content. If there is none at all, perhaps the
// file can't be read.
bool hasLeftContent(const Call& call, const BattleStanding& standing) {
    return standing.team.empty() && !findRankedTeam(call, standing.userId) &&
           !call.settings<BattleSettings>().rankedTeams.empty();
}

std::optional<CharmRankingInfo> rowOf(Call& call, const BattleStanding& standing) {
    const auto contestant = findContestant(call, standing.userId);
    if (!contestant) return {};
    const UserRecord user = call.encrypted(*contestant);
    std::vector<Id> breeds;
    for (const Fighter& pet : fightersOf(call, standing)) breeds.push_back(pet.petTypeId);
    return CharmRankingInfo{user.userId,    user.name,  user.thumbnailURL, {},
                            standing.score, user.level, joinIds(breeds)};
}

void getCharmBattleRanking(Call& call) {
    const BattleStanding own = ownStanding(call);
    saveStanding(call, own, "updatedCharmBattle");

    std::vector<CharmRankingInfo> rows;
    int place = 0;
    for (BattleStanding& standing : call.storage.best<BattleStanding>(TOP_ROWS)) {
        if (hasLeftContent(call, standing)) {
            standing.isRanked = false;
            call.storage.save(standing.userId, standing);
            continue;
        }
        ++place;
        auto row = rowOf(call, standing);
        if (!row) continue;
        row->rank = !rows.empty() && rows.back().score == row->score ? rows.back().rank : place;
        rows.push_back(*row);
    }
    call.answer.set("rankingInfoList", rows);
    call.answer.set("myRanking", rankOf(call, own));
    call.answer.set("rankingCount", countRanked(call));
    call.answer.set("todayCharmPetList", joinIds(todayCharmPets(call)));
}

// A friend who has never fought has a row too.
void getFriendRankList(Call& call) {
    const std::vector<Id> named = call.ids("friendList");
    std::vector<CharmRankingInfo> rows;
    for (const Id& userId : std::set(named.begin(), named.end())) {
        auto standing = call.storage.find<BattleStanding>(userId).value_or(BattleStanding());
        standing.userId = userId;
        if (const auto row = rowOf(call, standing)) rows.push_back(*row);
    }
    call.answer.set("charmBattleInfoList", rows);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getCharmBattleRanking.php", getCharmBattleRanking},
    {"getFriendRankList.php", getFriendRankList},
};

}

extern const Feature BATTLE_RANKS{.endpoints = ENDPOINTS, .addToLogin = enterRankedTeams};

}
