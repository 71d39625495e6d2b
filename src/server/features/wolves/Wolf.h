#pragma once
#include "common/records/Monster.h"
#include "server/core/Call.h"

namespace server {

template <> struct Shelf<common::MonsterInstanceInfo> {
    static constexpr std::string_view KIND = "wolf";
    static Id key(const common::MonsterInstanceInfo& wolf) { return wolf.monsterType; }
    static ChangeLists lists(const common::MonsterInstanceInfo&) {
        return {"updatedMonsters", "removedMonsters"};
    }
};

// A wolf that has just come to this player's farm; not yet saved.
common::MonsterInstanceInfo newWolf(Call& call, const Id& owner);
// Whether one comes with the player's next login. Wolves spare a farm whose owner has too few friends to
// drive one away. The first comes after a pause too.
bool isWolfDue(Call& call);
// The wolves on a farm as they are now: one whose time is up is "done".
std::vector<common::MonsterInstanceInfo> wolvesOn(Call& call, const Id& owner);

}
