/*
 * Turns taps, menu commands and the ends of story scenes into calls on the quest window and the
 * window of a finished quest. The constructor binds the buttons, adds two menu entries and starts
 * to observe the scenes; after that everything arrives through callbacks. The handlers of a goal
 * row take the row from the id of the tapped component and the quest from the page that the window
 * shows at that moment. Buying a goal and closing the window both lead back to
 * CheckCompleteQuestCmd, which has finished quests ended.
 */
#include "game/features/quests/QuestWindowHandler.h"

#include "common/records/types/Quest.h"
#include "common/rules/Prices.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/quests/CraftQuestCommands.h"
#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCommands.h"
#include "game/features/quests/QuestCompleteWindowMediator.h"
#include "game/features/quests/QuestCycle.h"
#include "game/features/quests/QuestPage.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::QuestGoal;
using common::QuestType;

namespace {

using Handler = QuestWindowHandler;

// States of the layout.
constexpr const char* QUESTS = "MainQuestWindow NewMainQuestAdded";
constexpr const char* ORDERS = "CraftQuestWindow";
// QUESTS and ORDERS together. A state added to one of them has to be added here too, or the shared
// buttons stay dead in it.
constexpr const char* PAGES = "MainQuestWindow NewMainQuestAdded CraftQuestWindow";
// Must match the POPUP_STATE names of QuestCompleteWindowMediator, which sets them as states of
// the same layout.
constexpr const char* FINISHED = "CompleteQuestWindow CompleteAchieveWindow";

// The ids of a row's components end in its number.
int goalIndexOf(const UiEvent& event) { return event.componentId.back() - '1'; }

}

QuestWindowHandler::QuestWindowHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    // The OK button stands here three times, once for each group of states. As the groups share no
    // state, a tap closes the page, delivers an order or ends the thanks. The buttons of a goal
    // row need one entry per row, and their ids must end in a single digit from 1 to 3, which
    // goalIndexOf() reads.
    static constexpr Binding<Handler> BINDINGS[] = {
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_prev_btn", TOUCH_END, &Handler::onTouchLeftQuestListBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_next_btn", TOUCH_END, &Handler::onTouchRightQuestListBtn},
        {QUEST_LAYOUT, QUESTS, "FW_QuestWinodw_goalList_hintBtn_1", TOUCH_END, &Handler::onTouchMainHintBtn},
        {QUEST_LAYOUT, QUESTS, "FW_QuestWinodw_goalList_hintBtn_2", TOUCH_END, &Handler::onTouchMainHintBtn},
        {QUEST_LAYOUT, QUESTS, "FW_QuestWinodw_goalList_hintBtn_3", TOUCH_END, &Handler::onTouchMainHintBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_btn_1", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_btn_2", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_btn_3", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_Dummybtn_1", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_Dummybtn_2", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_go_Dummybtn_3", TOUCH_END, &Handler::onTouchGotoBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_pass_btn_1", TOUCH_END, &Handler::onTouchPassBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_pass_btn_2", TOUCH_END, &Handler::onTouchPassBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_pass_btn_3", TOUCH_END, &Handler::onTouchPassBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_pass_Dummybtn_1", TOUCH_END, &Handler::onTouchPassBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_pass_Dummybtn_2", TOUCH_END, &Handler::onTouchPassBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_goalList_worringBtn_1", TOUCH_END, &Handler::onTouchWarningBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_goalList_worringBtn_2", TOUCH_END, &Handler::onTouchWarningBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_goalList_worringBtn_3", TOUCH_END, &Handler::onTouchWarningBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_close_btn", TOUCH_END, &Handler::onCloseQuestWindowBtn},
        {QUEST_LAYOUT, PAGES, "FW_QuestWinodw_CloseBtn", TOUCH_END, &Handler::onCloseQuestWindowBtn},
        {QUEST_LAYOUT, QUESTS, "FW_QuestWinodw_OK_btn", TOUCH_END, &Handler::onCloseQuestWindowBtn},
        {QUEST_LAYOUT, ORDERS, "FW_QuestWinodw_OK_btn", TOUCH_END, &Handler::onTouchDeliverBtn},
        {QUEST_LAYOUT, FINISHED, "FW_QuestWinodw_OK_btn", TOUCH_END, &Handler::onTouchQuestCompleteBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    addMenuEntries();
    followScenes();
}

QuestWindowMediator& QuestWindowHandler::window() const { return use<QuestWindowMediator>(); }

// --- Opening

void QuestWindowHandler::addMenuEntries() {
    // These functions are kept by the menu after this method has returned, so they capture the
    // module or copies of each other, never a local by reference.
    const auto countQuests = [this] { return static_cast<int>(use<Letters>().readQuests().size()); };
    const auto countOrders = [this] { return use<CraftQuestInfoProxy>().countDoingQuest(); };
    const auto openOrders = [this] {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        auto& condition = use<CraftQuestConditionProxy>();
        // Once the time of the orders is up there is nothing to open, so new ones are asked for
        // instead.
        if (condition.getRemainTime() <= 0) return condition.getCraftQuest();
        // A letter that is still waiting takes the place of the window; only without one does the
        // list of orders open.
        if (!use<GetCraftQuestCmd>().openWaitingLetter()) onTouchCraftQuestBtn();
    };
    auto& menu = use<MainUIMediator>();
    menu.setCommand(MainUIMediator::QUEST, {[this] { onTouchQuestBtn(); }, countQuests});
    menu.setCommand(MainUIMediator::DEMAND, {openOrders, countOrders, [=] { return countOrders() <= 0; }});

    // The numbers in the menu come from the counting functions above, so each change of the lists
    // has to make the menu ask again.
    observe(OwnerQuestInfoProxy::UPDATE_LIST, [&menu](const auto&) { menu.refreshMenu(); });
    observe(CraftQuestInfoProxy::UPDATE, [&menu](const auto&) { menu.refreshMenu(); });
    observe(CraftQuestConditionProxy::UPDATE, [&menu] { menu.refreshMenu(); });
}

void QuestWindowHandler::followScenes() {
    using Next = DownloadEventScene::QuestWindow;
    using Complete = QuestCompleteWindowMediator;
    observe(DownloadEventScene::QUEST_WINDOW, [this](Next next, const QuestType* type, int priority) {
        // The letter is registered now, although the window may still have to wait in the popup
        // queue. It travels in the parameter, and the window lets it go when it opens the page.
        if (next == Next::NEW_MAIN_QUEST)
            return window().show(
                {QuestOpening::POPUP_STATE_NewMainQuestAdded, type, use<Letters>().add(type)}, priority);
        // Whatever is neither a new quest nor a finished one is announced as an achievement.
        const char* state = next == Next::COMPLETE_QUEST ? Complete::POPUP_STATE_CompleteQuestWindow
                                                         : Complete::POPUP_STATE_CompleteAchieveWindow;
        use<Complete>().show({state, type}, priority);
    });
}

void QuestWindowHandler::onTouchQuestBtn() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    // An object that the player still holds is put down first, so that the window does not open
    // over a half-done move.
    if (use<SelectedObjectProxy>().existSelectedObject()) {
        use<SelectedObjectProxy>().setSelectedObject(std::nullopt);
        use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    }
    // No quest is named, so the window picks one itself, or tells the player that there is none
    // and closes.
    window().show({QuestOpening::POPUP_STATE_MainQuestWindow});
}

void QuestWindowHandler::onTouchCraftQuestBtn() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    if (use<SelectedObjectProxy>().existSelectedObject())
        use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    window().show({QuestOpening::POPUP_STATE_CraftQuestWindow});
}

// --- Pages and goals

void QuestWindowHandler::onTouchLeftQuestListBtn() { window().turnPage(-1); }

void QuestWindowHandler::onTouchRightQuestListBtn() { window().turnPage(1); }

// An id ending in "_2" gives index 1. With a single goal that is out of range and yields null. A
// negative index becomes a huge number in the cast and is caught by the same test, so callers only
// have to check for null.
const QuestGoal* QuestWindowHandler::goalOf(const UiEvent& event) const {
    const auto& goals = window().currentQuestTypeInfo().goals;
    const auto index = static_cast<size_t>(goalIndexOf(event));
    return index < goals.size() ? &goals[index] : nullptr;
}

void QuestWindowHandler::onTouchMainHintBtn(const UiEvent& event) {
    if (const QuestGoal* goal = goalOf(event)) use<MessageBox>().show({.text = goal->hint, .title = "HINT"});
}

// The links to the sheep in the shop and to the mixes take the breed that is wanted, too; the one to the
// crafts takes the goods.
void QuestWindowHandler::onTouchGotoBtn(const UiEvent& event) {
    const QuestGoal* goal = goalOf(event);
    if (!goal) return;
    // A copy, as the ending is added for this tap only and the goal is shared data.
    std::string link = goal->gotoLink;
    const auto& [attr, id, amount] = goal->requirements;
    const bool takesBreed = link.starts_with("ui://shop/pet/") || link == "ui://mix";
    if ((takesBreed && attr == common::Attr::PET) || (link == "ui://craft" && attr == common::Attr::ITEM))
        link += "/" + id.text();
    use<ScreenLinks>().questGotoUrlParser(link);
}

void QuestWindowHandler::onTouchPassBtn(const UiEvent& event) {
    const QuestGoal* goal = goalOf(event);
    if (!goal) return;
    const QuestType& type = window().currentQuestTypeInfo();
    // The price is worked out from what the player has now, not from what the page showed when it
    // was drawn.
    const int price = common::getPassPrice(*goal, use<OwnerQuestInfoProxy>().getGoalCurrentNum(*goal));
    if (price < 1) return afterPass(type); // the goal was met since the page was drawn
    // Checked before the question is put: at a price of 4, a player with 3 gets the offer of candy
    // and one with 4 is asked whether to pay.
    if (use<ItemListProxy>().getCash() < price) return use<passQuestCmd>().offerCandy();
    // The answers come later, when the event is gone and the page may have been turned. So the row
    // is kept as a number and the quest type by reference to the data, and the purchase stays with
    // the goal that was asked about.
    const auto onAnswer = [this, &type, index = goalIndexOf(event)](MessageBox::Choice answer) {
        if (answer == MessageBox::Choice::YES)
            use<passQuestCmd>().run(type, index, [this, &type] { afterPass(type); });
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("ASK_QUEST_PASS_TXT", price),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = onAnswer,
                            .title = "PASS"});
}

void QuestWindowHandler::afterPass(const QuestType& type) {
    if (!window().isOpenWindow()) return; // the check that follows every answer does the rest
    // Nothing is left to do on this page. Closing it the way the button does also runs the check
    // that sends the request to finish.
    if (use<CheckCompleteQuestCmd>().areAllFinished(type)) return onCloseQuestWindowBtn();
    // The whole page is drawn again, as the bought goal changes its row and perhaps the state of
    // the buttons.
    window().initQuestPopup();
}

void QuestWindowHandler::onTouchWarningBtn() {
    // Away from home nothing is asked, since the answer would lead to the player's own inventory.
    if (!use<ScreenLinks>().checkAtHome()) return;
    const auto onAnswer = [this](MessageBox::Choice answer) {
        // Any other answer leaves the quest window open as it was.
        if (answer != MessageBox::Choice::YES) return;
        window().close();
        use<InputModeProxy>().update(InputModeProxy::INVENTORY_ITEM_WINDOW);
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_QUEST_WORRING"),
                            .kind = MessageBox::Kind::QUEST_WARNING,
                            .onAnswer = onAnswer});
}

// --- Closing

void QuestWindowHandler::onTouchDeliverBtn() {
    // The time can run out while the page is open; a tap after that does nothing.
    if (use<CraftQuestConditionProxy>().getRemainTime() <= 0) return;
    // Comes before the close, as the id is that of the order on the open page.
    use<CheckCompleteCraftQuestCmd>().run(window().getCraftId());
    onCloseQuestWindowBtn();
}

void QuestWindowHandler::onCloseQuestWindowBtn() {
    // Reached by taps as well as from afterPass() and onTouchDeliverBtn(), so a window that is
    // already closed must do no harm.
    if (!window().isOpen()) return;
    const bool showsOrders = window().currentState() == QuestOpening::POPUP_STATE_CraftQuestWindow;
    auto& mode = use<InputModeProxy>();
    // Must come before the check below. That check may look for the next quest, and a quest with a
    // createInUIState is compared with the mode that is set at that moment.
    if (window().wasOpenedInDefaultMode() && mode.currentUIState() == "hideMode")
        mode.update(InputModeProxy::DEFAULT);
    // Craft orders are finished by a command of their own, so only the pages of quests start this
    // check.
    if (!showsOrders) use<CheckCompleteQuestCmd>().run();
    window().close();
}

void QuestWindowHandler::onTouchQuestCompleteBtn() { use<QuestCompleteWindowMediator>().hide(); }

}
