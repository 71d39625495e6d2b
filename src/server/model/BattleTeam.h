#pragma once
#include "server/core/Call.h"

namespace server {

// A player's team and record in the charm battle.
struct BattleStanding {
    Id userId;
    std::vector<Id> team; // pet ids by slot
    int score = 0;
    int lastChange = 0; // of the score, by the last battle
    int freeBattles = 0, weeklyBattles = 0;
    int day = 0;      // `freeBattles` is for this day, `weeklyBattles` for its week
    int prizeDue = 0; // candies for a past week, posted at the next login
    bool isRanked = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::team>("team"),
        member<&R::score>("score"),
        member<&R::lastChange>("lastChange"),
        member<&R::freeBattles>("freeBattles"),
        member<&R::weeklyBattles>("weeklyBattles"),
        member<&R::day>("day"),
        member<&R::prizeDue>("prizeDue"),
        member<&R::isRanked>("isRanked"),
    };
};

template <> struct Shelf<BattleStanding> {
    static constexpr std::string_view KIND = "charmBattle";
    static Id key(const BattleStanding&) { return {}; }
    static Score score(const BattleStanding& standing) {
        return standing.isRanked ? Score(standing.score) : std::nullopt;
    }
};

// Whether the player's pet holds one of the battle slots.
inline bool isInBattleTeam(Call& call, const Id& petId) {
    const auto standing = call.storage.find<BattleStanding>(call.player);
    return standing && std::ranges::count(standing->team, petId) > 0;
}

}
