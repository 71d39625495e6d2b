#pragma once
#include "common/records/types/Quest.h"
#include "game/model/TypeInfoProxy.h"

#include <set>

namespace game {

// The definitions of quests and achievements, and which of them a request is in flight for.
class QuestTypeInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Quests = TypeList<common::QuestType>;

    const common::QuestType* getQuestInfo(const Id& id) const { return data().questTypeList.find(id); }
    Quests getQuestInfoList() const;
    // The quests of this type that may show in lists (`listed`).
    Quests getQuestListByType(common::QUEST_TYPE type) const;

    // Whether the two have goals that count the same thing.
    static bool isConflictGoal(const common::QuestType& a, const common::QuestType& b);

    // False when the quest is locked already: then no second request may be sent for it.
    bool lock(const Id& id) { return locked_.insert(id).second; }
    void release(const Id& id) { locked_.erase(id); }
    bool isLocked(const Id& id) const { return locked_.contains(id); }

private:
    std::set<Id> locked_;
};

}
