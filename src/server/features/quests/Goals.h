#pragma once
#include "common/records/types/Quest.h"
#include "server/core/Call.h"

namespace server {

// How much the player has of what a goal asks for, counted as the game counts it.
std::int64_t goalCount(Call& call, const common::QuestGoal& goal);

inline bool isMet(Call& call, const common::QuestGoal& goal) {
    return goalCount(call, goal) >= goal.requirements.amount;
}

}
