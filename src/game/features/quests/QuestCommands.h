#pragma once
#include "common/records/types/Quest.h"
#include "game/features/quests/QuestRequests.h"

#include <set>

namespace game {

class BaseLanholmApiCmd;

// Base of the requests that add or finish a quest. For each quest type only one of them may be under way.
class MarkedQuestCmd : public QuestRequests {
public:
    bool isUnderWay() const { return !marked_.empty(); }

protected:
    using QuestRequests::QuestRequests;

    // Does nothing while the type is marked. `handle` runs before the mark is cleared, `then` after it.
    void runMarked(const common::Id& questTypeId, const BaseLanholmApiCmd& command, Done handle,
                   std::function<void()> then = {});

private:
    void forgetRequests() final;

    std::set<common::Id> marked_;
};

// Has the server give a quest, then shows its scene or its letter.
class AddUserQuestCmd : public MarkedQuestCmd {
public:
    explicit AddUserQuestCmd(Game& game)
        : MarkedQuestCmd(game) {}

    void run(const common::Id& questTypeId, std::function<void()> callback = {});
};

// Has the server finish a quest and pay for it, then shows its scene or its window.
class CompleteUserQuestCmd : public MarkedQuestCmd {
public:
    explicit CompleteUserQuestCmd(Game& game)
        : MarkedQuestCmd(game) {}

    void run(const common::QuestType& type);
};

// Buys one goal of a running quest with candy.
class passQuestCmd : public Module {
public:
    using Module::Module;

    void run(const common::QuestType& type, int goalIndex, std::function<void()> after) const;
    void offerCandy() const; // in place of the quest window
};

// What a finished quest and a delivered craft order share.
void trackQuestStates(Game& game, const Answer& answer);
void showCompletion(Game& game, const common::QuestType& type);

}
