#pragma once
#include "common/records/Quest.h"
#include "common/records/types/Quest.h"
#include "game/lib/Module.h"
#include "game/lib/NewestAnswers.h"

#include <map>

namespace game {

struct OwnerQuestInfo : common::QuestRecord {
    std::vector<Id> passedGoals; // bought with candy

    bool isPassed(const Id& goalId) const {
        return std::ranges::find(passedGoals, goalId) != passedGoals.end();
    }
};

// The player's running and finished quests, and the one rule by which their goals are counted.
class OwnerQuestInfoProxy : public Module {
public:
    using Records = std::vector<common::QuestRecord>;
    using QuestMap = std::map<Id, OwnerQuestInfo>; // by quest type
    using QuestList = std::vector<OwnerQuestInfo>;

    struct GoalProgress {
        std::string name;
        int64_t curNum = 0, goalNum = 0;
        std::string state = "MainQuest";
        common::Attr attr = common::Attr::UNKNOWN; // only of "score" and "extend" goals
    };

    static constexpr Notice<> UPDATE{"OwnerQuestInfoProxy.UPDATE"};
    static constexpr Notice<QuestList> UPDATE_LIST{"OwnerQuestInfoProxy.UPDATE_LIST"};
    static constexpr Notice<OwnerQuestInfo> QUEST_ADDED{"OwnerQuestInfoProxy.QUEST_ADDED"};
    static constexpr Notice<GoalProgress> QUEST_GOAL_PROGRESS{"OnwerQuestInfoProxy.QuestGoalProgress"};

    explicit OwnerQuestInfoProxy(Game& game);

    // Both drop records of a quest type that the game data doesn't have.
    void update(Records all);
    void updateList(const Records& changed);

    const OwnerQuestInfo* getQuest(const Id& questTypeId) const;
    bool isDoingQuest(const Id& questTypeId) const { return doingQuesetList_.contains(questTypeId); }
    bool isCompleteQuest(const Id& questTypeId) const { return completeQuesetList_.contains(questTypeId); }

    const QuestMap& getDoingQuestList() const { return doingQuesetList_; }
    const QuestMap& getCompleteQuestInfoList() const { return completeQuesetList_; }
    int countDoingQuest() const { return static_cast<int>(doingQuesetList_.size()); }
    QuestList getDoingQuestListByType(common::QUEST_TYPE kind) const; // the newest last
    int countDoingQuestByType(common::QUEST_TYPE kind) const;
    // Finished quests that have a scene to replay, the oldest first.
    QuestList getCompleteQuestEventSceneInfoList() const;

    int64_t getGoalCurrentNum(const common::QuestGoal& goal) const;
    bool checkComplete(const common::QuestGoal& goal) const;
    std::string getGoalDoingStr(const common::QuestGoal& goal) const; // "(2 /3)"

private:
    QuestList store(const Records& records);

    QuestMap doingQuesetList_, completeQuesetList_;
    NewestAnswers<Id> newest_;
};

}
