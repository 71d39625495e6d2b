#pragma once
#include <algorithm>

namespace common {

inline constexpr int BATTLE_TEAM_SIZE = 3;
inline constexpr int FREE_BATTLES = 5;   // a day
inline constexpr int BATTLE_CANDIES = 5; // the price of a battle when the free ones are used up
inline constexpr int MAX_CHARM_LEVEL = 99;

// What a training for candies adds to this level.
inline int levelsForCandy(int level) { return std::min(3, MAX_CHARM_LEVEL - level); }

// The rank in percent, for "top 5%". Among fewer than a hundred players it is the rank itself.
inline int topPercent(int rank, int rankedPlayers) {
    if (rankedPlayers <= 0) return 0;
    const long long players = std::max(rankedPlayers, 100);
    return static_cast<int>((rank * 100LL + players - 1) / players);
}

}
