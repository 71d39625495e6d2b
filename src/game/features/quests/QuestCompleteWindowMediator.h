#pragma once
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

struct QuestCompletion {
    const char* state;
    const common::QuestType* questTypeInfo;
};

// Announces a finished quest, craft order or achievement, and shows the rewards that it has brought.
class QuestCompleteWindowMediator : public Popup<QuestCompletion> {
public:
    static constexpr const char* POPUP_STATE_CompleteQuestWindow = "CompleteQuestWindow";
    static constexpr const char* POPUP_STATE_CompleteAchieveWindow = "CompleteAchieveWindow";
    static constexpr int PRIORITY = 10;

    explicit QuestCompleteWindowMediator(Game& game);

    void hide(); // and looks for the next quest

private:
    void onOpen() override;
    void setCompleteQuestView() const;
    void makeQuestRewardSlot(Cell& slot, const common::PriceRow& reward) const;

    ListView<common::PriceRow> rewards_;
};

}
