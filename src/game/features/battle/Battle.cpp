#include "game/features/battle/Battle.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// The wider the gap between the teams, as a share of the stronger one's hit points, the sooner the battle is
// over: each hit costs either team this share of the weaker one's.
constexpr struct {
    double gapAbove, loss;
} UNEVEN[] = {{0.3, 0.34}, {0.2, 0.25}, {0.1, 0.2}};

// Shares of each team's own hit points in a close battle: the loser runs out first, whoever begins.
constexpr double WINNERS_LOSS = 0.2, LOSERS_LOSS = 0.25;

// Five hits of a fifth each must leave exactly 0. What rounding leaves would make the battle last a hit
// longer, which could empty the winners' gauge.
double afterHit(double hp, double loss) { return std::abs(hp - loss) < loss * 1e-9 ? 0 : hp - loss; }

int gaugeFrame(double hp, double max) {
    return max > 0 ? static_cast<int>(std::floor(hp / max * Battle::FULL_GAUGE)) : 0;
}

}

Battle::Battle(const common::CharmBattleInGameInfo& info)
    : CharmBattleInGameInfo(info)
    , maxMyHp(info.myHp)
    , maxEnemyHp(info.enemyHp) {
    const auto [low, high] = std::minmax(maxMyHp, maxEnemyHp);
    for (const auto& row : UNEVEN) {
        if (high - low <= row.gapAbove * high) continue;
        decreaseMyHp = decreaseEnemyHp = row.loss * low;
        return;
    }
    decreaseMyHp = (isWon() ? WINNERS_LOSS : LOSERS_LOSS) * maxMyHp;
    decreaseEnemyHp = (isWon() ? LOSERS_LOSS : WINNERS_LOSS) * maxEnemyHp;
}

void Battle::hit(BattleTeam team) {
    if (team == BattleTeam::MY_TEAM)
        myHp = afterHit(myHp, decreaseMyHp);
    else
        enemyHp = afterHit(enemyHp, decreaseEnemyHp);
}

// The gauge of a team that still stands is never empty.
Battle::GaugeRun Battle::lastHit(BattleTeam team) const {
    const bool isMine = team == BattleTeam::MY_TEAM;
    const double hp = isMine ? myHp : enemyHp, max = isMine ? maxMyHp : maxEnemyHp;
    const double loss = isMine ? decreaseMyHp : decreaseEnemyHp;
    return {gaugeFrame(hp + loss, max), std::max(gaugeFrame(hp, max), hp > 0 ? 1 : 0)};
}

}
