#pragma once
#include "common/records/types/Quest.h"
#include "game/features/quests/QuestRequests.h"

#include <set>

// The server gives and finishes quests, but the game says when. The cycle feeds itself: every answer is
// followed by a check of the goals, and every check by a try to get the next quest, which brings an answer.
// Whoever has a quest to go on with gets the next one only when letters are welcome (Letters.h).
namespace game {

// Asks for the first quest, in the order of the data, that the player may begin.
class TryGenerateQuestCmd : public Module {
public:
    using Module::Module;

    void run() const;
    const common::QuestType* findGeneratableQuest() const;
    // Whether a running quest has a goal that counts the same thing as one of this type.
    bool checkConflict(const common::QuestType& type) const;

private:
    bool isGeneratable(const common::QuestType& type) const;
};

// Has every running quest finished whose goals are all met or bought; a main quest only once its letter has
// been read.
class CheckCompleteQuestCmd : public QuestRequests {
public:
    explicit CheckCompleteQuestCmd(Game& game);

    void run() { onNeedCompleteCheck(nullptr); }
    bool areAllFinished(const common::QuestType& type) const;

    std::set<common::Id> completeRequestSendList; // quests whose request to finish is under way

private:
    void repeatLostThanks() const;
    void onNeedCompleteCheck(const Answer* dispatched);
    void completeCheck(const Answer* dispatched);
    void announceProgress(const common::QuestGoal& goal, const Answer& dispatched) const;
    void forgetRequests() override { completeRequestSendList.clear(); }

    bool isFirstLogin_ = true; // of this run
};

}
