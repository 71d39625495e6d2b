#pragma once
#include "server/core/Call.h"

namespace server {

// A player's friendship score: earned by helping on other farms, and 0 again each Monday.
struct WeeklyScore {
    int score = 0;
    int remainTime = 0; // seconds until Monday

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::score>("score"), member<&R::remainTime>("remainTime")};
};

WeeklyScore weeklyScoreOf(Call& call, const Id& userId);
// If the user is the player, the answer carries the new score.
void addFriendScore(Call& call, const Id& userId, int points);

}
