#pragma once
#include "common/records/types/Quest.h"
#include "game/features/quests/QuestRequests.h"

#include <set>

// The server gives and finishes quests, but the game says when. The cycle feeds itself: every answer is
// followed by a check of the goals, and every check by a try to get the next quest, which brings an answer.
// A morning has enough windows: whoever has a quest to go on with gets the next letter after their first
// deed, and who has none finds one letter, but no second.
namespace game {

// Asks for the first quest, in the order of the data, that the player may begin.
class TryGenerateQuestCmd : public Module {
public:
    using Module::Module;

    void run();
    void runAfter(const Answer* dispatched); // or after no answer
    void beginMorning();
    const common::QuestType* findGeneratableQuest() const;
    // Whether a running quest has a goal that counts the same thing as one of these.
    bool checkConflict(const common::QuestType& type) const;

private:
    bool isGeneratable(const common::QuestType& type) const;

    enum class Morning { WITHOUT_QUEST, WITH_QUEST, OVER } morning_ = Morning::WITHOUT_QUEST;
};

// Has every running quest finished whose goals are all met or bought.
class CheckCompleteQuestCmd : public QuestRequests {
public:
    explicit CheckCompleteQuestCmd(Game& game);

    void run() { onNeedCompleteCheck(nullptr); }
    bool areAllFinished(const common::QuestType& type) const;

    std::set<common::Id> completeRequestSendList; // asked for, and not yet answered

private:
    void onNeedCompleteCheck(const Answer* dispatched);
    void completeCheck(const Answer* dispatched);
    void announceProgress(const common::QuestGoal& goal, const Answer& dispatched) const;
    void forgetRequests() override { completeRequestSendList.clear(); }
};

}
