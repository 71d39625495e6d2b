#pragma once
#include "common/records/types/Quest.h"
#include "game/lib/Module.h"

namespace game {

class QuestWindowMediator;
struct UiEvent;

// The ways into the quest window, and the buttons of it and of the window of a finished quest.
class QuestWindowHandler : public Module {
public:
    explicit QuestWindowHandler(Game& game);

    void onTouchQuestBtn();
    void onTouchCraftQuestBtn();
    void onCloseQuestWindowBtn(); // also checks whether a quest is finished now
    void onTouchQuestCompleteBtn();

private:
    void addMenuEntries();
    void followScenes();

    void onTouchLeftQuestListBtn();
    void onTouchRightQuestListBtn();
    void onTouchMainHintBtn(const UiEvent& event);
    void onTouchGotoBtn(const UiEvent& event);
    void onTouchPassBtn(const UiEvent& event);
    void afterPass(const common::QuestType& type);
    void onTouchWarningBtn();
    void onTouchDeliverBtn();

    QuestWindowMediator& window() const;
    const common::QuestGoal* goalOf(const UiEvent& event) const; // of the row of the tapped button
};

}
