#pragma once
#include "common/records/types/Quest.h"
#include "game/features/quests/QuestRequests.h"

#include <set>

namespace game {

// Fetches the set of craft orders, which comes as a letter when the player is at work, or opens the orders.
class GetCraftQuestCmd : public Module {
public:
    explicit GetCraftQuestCmd(Game& game);

    // In the background it leaves the input mode alone. At the player's wish it keeps them until the answer.
    void run(bool inBackground, std::function<void()> onRefusal);
    bool openWaitingLetter(); // false without one

private:
    void announceLetter();

    bool hasLetter_ = false;
};

// Delivers an order if the player has all its goods, and never two at once.
class CheckCompleteCraftQuestCmd : public QuestRequests {
public:
    explicit CheckCompleteCraftQuestCmd(Game& game)
        : QuestRequests(game) {}

    void run(const common::Id& craftQuestTypeId);

    std::set<common::Id> completeRequestSendList; // asked for, and not yet answered

private:
    void forgetRequests() override { completeRequestSendList.clear(); }
};

// The delivery itself.
class CompleteUserCraftQuestCmd : public QuestRequests {
public:
    explicit CompleteUserCraftQuestCmd(Game& game)
        : QuestRequests(game) {}

    void run(const common::QuestType& craftQuestTypeInfo, int questLevel);
    bool running() const { return running_; }

private:
    void forgetRequests() override { running_ = false; }

    bool running_ = false;
};

}
