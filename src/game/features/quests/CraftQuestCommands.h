#pragma once
#include "common/records/types/Quest.h"
#include "game/features/quests/QuestRequests.h"

#include <set>

namespace game {

// Fetches the next set of craft orders. Its letter opens once letters are welcome (Letters.h), or when the
// player opens the orders.
class GetCraftQuestCmd : public Module {
public:
    explicit GetCraftQuestCmd(Game& game);

    // In the background nothing shows until the letter opens. Else the player has asked for the orders: the
    // busy indicator covers the screen until the answer, whose letter opens at once.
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

    std::set<common::Id> completeRequestSendList; // orders whose delivery is under way

private:
    void forgetRequests() override { completeRequestSendList.clear(); }
};

// Sends the delivery of an order to the server.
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
