#pragma once
#include "common/records/CharmBattle.h"

namespace game {

using common::BattleTeam;

constexpr BattleTeam opponentOf(BattleTeam team) {
    return team == BattleTeam::MY_TEAM ? BattleTeam::ENEMY_TEAM : BattleTeam::MY_TEAM;
}

// The battle in play: the server's record, and how the hit points run down. They only decide when it ends;
// who wins is the server's word.
struct Battle : common::CharmBattleInGameInfo {
    static constexpr int FULL_GAUGE = 50;
    struct GaugeRun {
        int from, to; // frames of the gauge's animation
    };

    explicit Battle(const common::CharmBattleInGameInfo& info);

    void hit(BattleTeam team);
    GaugeRun lastHit(BattleTeam team) const;
    bool isDecided() const { return myHp <= 0 || enemyHp <= 0; }
    bool isWon() const { return winTeam == BattleTeam::MY_TEAM && !coercionClose; }

    double maxMyHp, maxEnemyHp;
    double decreaseMyHp = 0, decreaseEnemyHp = 0; // per hit
    bool coercionClose = false;                   // the player gave up
    std::string battleState;                      // which team has the advantage, and why
    common::Charm mainCharmClassType = {};        // the winners' leading charm
    std::optional<bool> dummyTeam;                // the opponent is no player but the placement team
};

}
