#pragma once
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

struct QuestOpening {
    enum State {
        POPUP_STATE_MainQuestWindow,
        POPUP_STATE_NewMainQuestAdded, // a letter, then that quest's page alone
        POPUP_STATE_CraftQuestWindow,
        POPUP_STATE_NewCraftQuestWindow, // a letter, then the orders
    };

    State state = POPUP_STATE_MainQuestWindow;
    const common::QuestType* questTypeInfo = nullptr; // whose page opens; null for the last page
    Token letter = nullptr;                           // from Letters::add, until the letter's page shows
};

// The window in which the player reads the running quests or the open craft orders, one a page.
// QuestWindowHandler answers its buttons.
class QuestWindowMediator : public Popup<QuestOpening> {
public:
    static constexpr int LETTER_PRIORITY = 200; // in the popup queue, behind the window of a finished quest

    explicit QuestWindowMediator(Game& game);

    bool isOpenWindow() const { return isOpenWindow_; } // a page shows; not yet during a letter
    QuestOpening::State currentState() const { return param().state; }
    bool wasOpenedInDefaultMode() const { return previousState_ == InputModeProxy::DEFAULT; }
    const common::QuestType& currentQuestTypeInfo() const { return *questTypeInfo_; }
    const common::Id& getCraftId() const { return questTypeInfo_->id; }
    engine::NodePtr rowWithGo(int n) const; // goal row n, from 1; null unless its "go" button shows

    void initQuestPopup();
    void turnPage(int step); // the first page follows the last

private:
    using Quests = std::vector<const common::QuestType*>;

    void onOpen() override;
    void onClose() override;
    void onRefresh() override;
    bool onBeforePopupOpen();
    void newQuestEffet();
    void openPage();
    void initNewMainQuestAdded() const;

    bool isCraftMode() const;
    Quests runningQuests() const;

    void init() const;
    void update(const common::QuestType& type);
    void playQuestSound() const;
    void showGoals(const common::QuestType& type);
    void showGoal(int n, const common::QuestGoal& goal, bool isFinished);
    void showNpc() const;
    void showPageNumber() const;
    void showRemainTime() const;
    void makeCraftRewardSlot(Cell& slot, const common::PriceRow& reward) const;

    void onTap(const std::string& button, std::function<void()> f) const;
    void review(const common::QuestType& type);
    void goToCraft(const common::QuestGoal& goal);

    ListView<common::PriceRow> craftRewards_;
    const common::QuestType* questTypeInfo_ = nullptr;
    // The pages keep this order while the window is open, even if a craft order can be delivered meanwhile.
    Quests pages_;
    int currentPage_ = 1;
    bool isOpenWindow_ = false;
    std::optional<InputModeProxy::Mode> previousState_;
    Token quietMusic_;
};

}
