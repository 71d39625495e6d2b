#pragma once
#include "common/Record.h"

namespace common {

enum class QuestState { UNKNOWN, DOING, COMPLETE };
inline constexpr std::string_view QUEST_STATE_NAMES[] = {"", "doing", "complete"};
constexpr std::span<const std::string_view> namesOf(QuestState) { return QUEST_STATE_NAMES; }

// A quest that a player was given.
struct QuestRecord {
    Id questTypeId, userId;
    QuestState state = QuestState::DOING;
    std::string cashPass; // ids of the goals that were passed with candies, joined by ","
    std::string createdAt;
    int passCreatedAt = 0; // seconds since the quest was given

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::questTypeId>("questTypeId"),
        member<&R::userId>("userId"),
        member<&R::state>("state"),
        member<&R::cashPass>("cashPass"),
        member<&R::createdAt>("createdAt"),
        member<&R::passCreatedAt>("passCreatedAt"),
    };
};

inline void passTime(QuestRecord& quest, int seconds) { quest.passCreatedAt += seconds; }

}
