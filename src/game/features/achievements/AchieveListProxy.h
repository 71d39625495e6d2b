#pragma once
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "game/model/TypeInfoProxy.h"

#include <set>

namespace game {

// The achievements as their window lists them. An achievement is a quest that the player claims; its lock
// condition is its goal.
class AchieveListProxy : public Module {
public:
    struct Achievement {
        enum SortNum { OPEN, LOCKED, COMPLETE };
        const common::QuestType* type;
        SortNum sortNum;
    };

    // One more achievement can be claimed.
    static constexpr Notice<> ACHIEVE_COMPLETE{"achieveComplete"};

    explicit AchieveListProxy(Game& game);

    // Sorts the achievements for ListView::showBottomFirst: on top stand those that can be claimed, then the
    // locked, then the complete, each by rank. Not listed: those that are being claimed, and those that wait
    // for an earlier one.
    void questTypeInfoListSort();
    const std::vector<Achievement>& getAchieveList() const { return sorted_; }
    int getAchieveListSlotNum() const { return static_cast<int>(sorted_.size()); }

    std::set<Id>& getCompleteList() { return announced_; }
    bool checkCompleteList(const Id& id) { return announced_.insert(id).second; } // true the first time

    std::string getLockDoingStr(const std::optional<common::LockBy>& lockBy) const; // "(3 /5)"

private:
    void onGameSceneMediatorInit();
    void onUserAchieveCompleteCheck();
    bool waitsForPrecede(const common::QuestType& type) const;
    std::pair<int64_t, int64_t> progressOf(const common::LockBy& lock) const;

    TypeList<common::QuestType> achievements_;
    std::vector<Achievement> sorted_;
    std::set<Id> announced_;
};

}
