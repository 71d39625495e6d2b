/*
 * Rolls a player's charm battle standing over to the current day, stores and reports it, and
 * derives ranks, fighters and the day's breeds. ownStanding changes only the copy that it returns,
 * so a caller has to save that copy to keep the rollover. Ranks aren't stored: they are counted
 * from the scores whenever they are needed. Simulated teams and real players share the same
 * lookups, which ask the settings first and the stored records second.
 */
#include "server/features/battle/Standing.h"

#include "common/records/types/Pet.h"
#include "common/splitIds.h"
#include "server/core/Calendar.h"
#include "server/model/Farm.h"

namespace server {
namespace {

using namespace common;

constexpr int TODAY_CHARM_PETS = 3;

// The stored team keeps ids that can't fight at the moment, so the result may be shorter than the
// team, or empty.
std::vector<PetRecord> presentPets(Call& call, const BattleStanding& standing) {
    std::vector<PetRecord> pets;
    for (const Id& petId : standing.team) {
        const auto pet = call.storage.find<PetRecord>(standing.userId, petId);
        if (pet && pet->sheepartId == 0) pets.push_back(*pet);
    }
    return pets;
}

int weeklyPrize(Call& call, const BattleStanding& standing) {
    const std::vector<int>& tiers = call.settings<BattleSettings>().prizeTiers;
    const std::vector<int>& candies = call.data.charmBattle.rankingReward;
    const int percent = topPercent(rankOf(call, standing), countRanked(call));
    // Needs prizeTiers in ascending order. With tiers {5, 20}, 5 percent gives index 0, 6 percent
    // gives 1, and 21 percent gives 2, the additional entry for the rest.
    const auto tier = static_cast<std::size_t>(std::ranges::lower_bound(tiers, percent) - tiers.begin());
    return standing.weeklyBattles > 0 && tier < candies.size() ? candies[tier] : 0;
}

}

BattleStanding ownStanding(Call& call) {
    auto standing = call.storage.find<BattleStanding>(call.player).value_or(BattleStanding());
    standing.userId = call.player;
    const int today = dayOf(call.now());
    if (standing.day == today) return standing;
    if (weekOfDay(standing.day) != weekOfDay(today)) {
        // Comes before the reset below, because weeklyPrize gives nothing for zero weekly battles.
        // The sum keeps an earlier prize that hasn't been posted yet.
        standing.prizeDue += weeklyPrize(call, standing);
        standing.weeklyBattles = 0;
    }
    standing.freeBattles = FREE_BATTLES;
    standing.day = today;
    return standing;
}

void saveStanding(Call& call, const BattleStanding& standing, const char* answerAs) {
    call.storage.save(standing.userId, standing);
    std::vector<Id> petIds;
    for (const PetRecord& pet : presentPets(call, standing)) petIds.push_back(pet.petId);
    call.answer.set(answerAs, OwnerCharmBattleInfo{.petList = joinIds(petIds),
                                                   .battlePoint = standing.score,
                                                   .battleCount = standing.freeBattles,
                                                   .lastAddedNum = standing.lastChange,
                                                   .weeklyBattleCount = standing.weeklyBattles});
}

int rankOf(Call& call, const BattleStanding& standing) {
    // Scores of 90, 70, 70 and 50 give the ranks 1, 2, 2 and 4.
    return standing.isRanked ? static_cast<int>(call.storage.countAbove<BattleStanding>(standing.score)) + 1
                             : 0;
}

int countRanked(Call& call) { return static_cast<int>(call.storage.countAbove<BattleStanding>()); }

const RankedTeam* findRankedTeam(const Call& call, const Id& userId) {
    const auto& teams = call.settings<BattleSettings>().rankedTeams;
    const auto found = std::ranges::find(teams, userId, &RankedTeam::userId);
    return found == teams.end() ? nullptr : &*found;
}

std::optional<UserRecord> findContestant(Call& call, const Id& userId) {
    const RankedTeam* team = findRankedTeam(call, userId);
    // A settings entry without a name belongs to a neighbour with a user record of its own. For a
    // named one the record is made up here and isn't stored.
    if (!team || team->name.empty()) return call.storage.find<UserRecord>(userId);
    UserRecord user;
    user.userId = userId;
    user.name = team->name;
    user.thumbnailURL = team->thumbnailURL;
    user.level = team->level;
    return user;
}

std::vector<Fighter> fightersOf(Call& call, const BattleStanding& standing) {
    std::vector<Fighter> fighters;
    const RankedTeam* simulated = findRankedTeam(call, standing.userId);
    // The pets from the settings count only until the standing has a team of its own.
    if (simulated && standing.team.empty()) fighters = simulated->pets;
    for (const PetRecord& pet : presentPets(call, standing))
        fighters.push_back({pet.petTypeId, pet.charmBattleLevel, pet.name});
    std::erase_if(fighters, [&](const Fighter& pet) { return !call.data.petTypeList.find(pet.petTypeId); });
    return fighters;
}

std::vector<Id> todayCharmPets(const Call& call) {
    std::vector<Id> breeds, chosen;
    for (const PetType& type : call.data.petTypeList)
        if (type.opened && type.diary) breeds.push_back(type.id);
    // The day number is the seed, so repeated calls on one day draw the same breeds from the same
    // list. With fewer than three candidates, all of them are chosen.
    std::mt19937 byDay(static_cast<unsigned>(dayOf(call.now())));
    std::ranges::sample(breeds, std::back_inserter(chosen), TODAY_CHARM_PETS, byDay);
    return chosen;
}

}
