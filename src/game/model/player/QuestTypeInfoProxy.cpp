/*
 * Lists quest types from the game data and tells whether two of them share a goal.
 */
#include "game/model/player/QuestTypeInfoProxy.h"

#include "common/records/types/Quest.h"

namespace game {

using common::QuestGoal;
using common::QuestType;

QuestTypeInfoProxy::Quests QuestTypeInfoProxy::getQuestInfoList() const {
    // Takes the types that aren't `listed` too, unlike `getQuestListByType`.
    return data().questTypeList.where([](const QuestType&) { return true; });
}

QuestTypeInfoProxy::Quests QuestTypeInfoProxy::getQuestListByType(common::QUEST_TYPE type) const {
    return data().questTypeList.where(
        [&](const QuestType& quest) { return quest.listed && quest.type == type; });
}

bool QuestTypeInfoProxy::isConflictGoal(const QuestType& a, const QuestType& b) {
    // The amount is left out: goals of 3 and of 10 of the same item conflict. A quest without
    // goals conflicts with none.
    const auto countTheSame = [](const QuestGoal& one, const QuestGoal& other) {
        return one.requirements.attr == other.requirements.attr &&
               one.requirements.id == other.requirements.id;
    };
    return std::ranges::find_first_of(a.goals, b.goals, countTheSame) != a.goals.end();
}

}
