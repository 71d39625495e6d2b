#pragma once
#include "common/records/Quest.h"

#include <algorithm>

namespace common {

// One order of a player's present set of craft orders.
struct CraftQuestInfo {
    Id questId;         // of its craft quest type
    int questLevel = 0; // unique in the set
    Id userId;
    std::string updatedAt;
    QuestState state = QuestState::DOING;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::questId>("questId"), member<&R::questLevel>("questLevel"),
        member<&R::userId>("userId"),   member<&R::updatedAt>("updatedAt"),
        member<&R::state>("state"),
    };
};

// A player's set of craft orders as a whole: when its time is over, the next set is due.
struct CraftQuestCondition {
    int masterPet = 0;
    double remainTime = 86400; // seconds

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::masterPet>("masterPet"),
        member<&R::remainTime>("remainTime"),
    };
};

inline void passTime(CraftQuestCondition& condition, int seconds) {
    condition.remainTime = std::max(0.0, condition.remainTime - seconds);
}

}
