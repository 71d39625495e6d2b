#pragma once
#include "common/records/CraftQuest.h"
#include "common/records/types/Quest.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

// The player's present set of craft orders.
class CraftQuestInfoProxy : public Module {
public:
    using Records = std::vector<common::CraftQuestInfo>;
    using QuestMap = std::map<common::Id, common::CraftQuestInfo>; // by craft quest type

    static constexpr Notice<QuestMap> UPDATE{"CraftQuestInfoProxy.UPDATE"};

    explicit CraftQuestInfoProxy(Game& game);

    void update(const Records& all);
    void updateList(const Records& changed); // ignores orders that aren't in the set; sends no notice

    const common::CraftQuestInfo* getQuestInfo(const common::Id& questId) const;
    std::optional<int> getQuestLevel(const common::Id& questId) const;
    const QuestMap& getQuestInfoList() const { return quests_; }
    // The open orders. Those that can be delivered now stand last, where the quest window opens.
    Records getDoingQuestList() const;
    int countDoingQuest() const { return static_cast<int>(getDoingQuestList().size()); }

    bool checkComplete(const common::QuestGoal& goal) const;
    bool isCraftLock() const;

private:
    bool isReady(const common::CraftQuestInfo& quest) const;

    QuestMap quests_;
};

// The time that is left for the present set of craft orders, and the rule by which the next set is fetched.
class CraftQuestConditionProxy : public Module {
public:
    static constexpr Notice<> UPDATE{"CraftQuestConditionProxy.UPDATE"};
    static constexpr Notice<> UPDATE_TIMER{"CraftQuestConditionProxy.UPDATE_TIMER"};

    explicit CraftQuestConditionProxy(Game& game);

    void update(const Answer& condition);
    int getRemainTime() const;
    void getCraftQuest() { fetch(false); } // at the player's wish

private:
    static constexpr float FIRST_DELAY = 5, LONGEST_DELAY = 300;

    void countDown(int seconds);
    void fetchLater();
    void fetch(bool inBackground);

    common::CraftQuestCondition condition_;
    Token pendingFetch_;
    float delay_ = FIRST_DELAY; // seconds until the next fetch; doubles with each refusal
    bool wasLocked_ = false;    // the orders were still locked at the last fetch
};

}
