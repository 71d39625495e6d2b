#pragma once
#include "common/Record.h"

namespace common {

// A player's standing in the charm battle.
struct OwnerCharmBattleInfo {
    std::optional<std::string> petList; // the ids of the team's pets, joined by ","
    int battlePoint = 0;
    int battleCount = 0;  // free battles left today
    int lastAddedNum = 0; // points that the last battle brought or cost
    int weeklyBattleCount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petList>("petList"),
        member<&R::battlePoint>("battlePoint"),
        member<&R::battleCount>("battleCount"),
        member<&R::lastAddedNum>("lastAddedNum"),
        member<&R::weeklyBattleCount>("weeklyBattleCount"),
    };
};

}
