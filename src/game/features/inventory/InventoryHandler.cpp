/*
 * Buttons of the inventory screen reach these handlers through one binding table, and the menu and
 * screen links open it. The handlers ask InventoryPagingHandler for the current tab, and share the
 * select mode and the ticked stacks in selectSellItemInfoProxy. Selling and buying slots first
 * show a price panel, whose button leads on to the command. Changing the select mode always goes
 * with drawing the tab again, as a tab that is already open wouldn't show the change by itself.
 */
#include "game/features/inventory/InventoryHandler.h"

#include "common/Refusals.h"
#include "common/rules/Prices.h"
#include "game/features/inventory/InventoryCommands.h"
#include "game/features/inventory/InventoryPagingHandler.h"
#include "game/features/inventory/selectSellItemInfoProxy.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using enum InputModeProxy::Mode;

namespace {

using Handler = InventoryHandler;

constexpr const char* ALL = InventoryPagingHandler::STATES;
// The temporary inventory is absent here but present in the next list: its stacks can be selected
// for sale, but not merged, and it can't be extended.
constexpr const char* WITH_SLOTS = "InventoryDeco InventoryItem";
constexpr const char* SELECTABLE = "InventoryDeco InventoryItem TempInven";
// Where the price panel stands in the popup layer, in which it covers the HUD's bars and an open recipe.
constexpr engine::Point SELL_PANEL{120, 120}, BUY_PANEL{135, 110};

}

InventoryHandler::InventoryHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    // Static, so that the table outlives the constructor, however long the bindings refer to it.
    static constexpr Binding<Handler> BINDINGS[] = {
        {"MainUI", ALL, "inven_deco_btn", TOUCH_END, &Handler::onTabBtn},
        {"MainUI", ALL, "inven_item_btn", TOUCH_END, &Handler::onTabBtn},
        {"MainUI", ALL, "inven_functional_btn", TOUCH_END, &Handler::onTabBtn},
        {"MainUI", ALL, "tempInven_btn", TOUCH_END, &Handler::onTabBtn},
        {"MainUI", SELECTABLE, "fw_inventorySelect_btn", TOUCH_END, &Handler::onInvenSelectBtn},
        {"MainUI", SELECTABLE, "invenSeleteSell_btn", TOUCH_END, &Handler::onInvenSelectSellBtn},
        {"MainUI", WITH_SLOTS, "fw_inventoryMerge_btn", TOUCH_END, &Handler::onTouchArrangeBtn},
        {"MainUI", WITH_SLOTS, "unlock_btn", TOUCH_END, &Handler::onUnlockBtn},
        {"MainUI", "TempInven", "tempInven_remainTime_btn", TOUCH_END, &Handler::tempInven_remainTime_btn},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    const auto openFromMenu = [this] {
        // Switched off before the mode changes, so that the screen doesn't open with the ticks of
        // an earlier visit.
        use<selectSellItemInfoProxy>().setSelectMode(false);
        use<InputModeProxy>().update(INVENTORY_ITEM_WINDOW);
        send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    };
    use<MainUIMediator>().setCommand(MainUIMediator::INVEN, {openFromMenu});
    use<ScreenLinks>().add("functional", [this](const ScreenLink&) {
        use<InputModeProxy>().update(INVENTORY_FUNCTIONAL_WINDOW);
        addInviteFunctionalAction();
    });
}

void InventoryHandler::leaveSelectMode(const InventoryTab& tab) const {
    // The mode has to be off before the tab is set up again, or the ticks would be drawn once
    // more.
    use<selectSellItemInfoProxy>().setSelectMode(false);
    use<InventoryPagingHandler>().initInventoryState(tab);
}

// --- Tabs

void InventoryHandler::onTabBtn(const UiEvent& tap) {
    const auto tabs = inventoryTabs();
    // Each button bound to onTabBtn needs its entry in inventoryTabs(), because the result of the
    // search is used directly.
    const InventoryTab& tab = *std::ranges::find(tabs, tap.componentId, &InventoryTab::button);
    if (use<InputModeProxy>().is({tab.mode})) {
        leaveSelectMode(tab); // its state is not entered again, and the ticks must go
    } else {
        use<selectSellItemInfoProxy>().setSelectMode(false);
        use<InputModeProxy>().update(tab.mode);
    }
    if (tab.type == InventoryStateProxy::functionalInven) addInviteFunctionalAction();
}

void InventoryHandler::addInviteFunctionalAction() const {
    // Opening the functional tab is itself a step of this quest, so both ways into the tab report
    // it. Outside the quest nothing is sent.
    if (!use<OwnerQuestInfoProxy>().isDoingQuest(addInviteFuntionalActionCmd::QUEST)) return;
    // The mode is set again whatever the answer says.
    runAsyncCmd(addInviteFuntionalActionCmd(), {.busy = true},
                [this](const Answer&) { use<InputModeProxy>().update(INVENTORY_FUNCTIONAL_WINDOW); });
}

void InventoryHandler::tempInven_remainTime_btn() { use<MessageBox>().tell("TXT_TEMPINVEN_WARNING4"); }

// --- Selling several stacks

void InventoryHandler::onInvenSelectBtn() {
    auto& screen = use<InventoryPagingHandler>();
    const InventoryTab& tab = screen.currentTab();
    // The page is read before the state is entered again and handed back afterwards, so the player
    // stays on page 3 when switching the select mode there.
    const int page = screen.currentPage(tab);
    auto& selection = use<selectSellItemInfoProxy>();
    selection.setSelectMode(!selection.getSelectMode());
    use<InputModeProxy>().reenter(tab.mode);
    screen.initInventoryState(tab, page);
}

void InventoryHandler::onInvenSelectSellBtn() {
    const InventoryTab& tab = use<InventoryPagingHandler>().currentTab();
    const auto& selection = use<selectSellItemInfoProxy>();
    const auto& texts = use<LocalizeManager>();
    // An empty price means that there is nothing to sell, and the player gets a message instead of
    // the panel.
    const auto price = selection.getTotalSelectSellPrice(tab);
    if (price.empty())
        return use<MessageBox>().tell(tab.holdsDecos() ? "CANNOT_SELL_INVENTORY_DECO"
                                                       : "CANNOT_SELL_INVENTORY_ITEM");

    const std::string question =
        texts.getString(tab.holdsDecos() ? "SELECT_SELL_INVENTORY_DECO" : "SELECT_SELL_INVENTORY_ITEM");
    // The keys are copied now, so what is sold is what the panel's price was worked out for. The
    // tab is held by reference in callbacks that run much later, so currentTab() must refer to
    // something that outlives this call.
    const auto sell = [this, &tab, keys = selection.getSelectSlotList()] { sellSelection(tab, keys); };
    // Two confirmations come before the sale: the button of the price panel opens this question,
    // and only its consent runs sell.
    const auto ask = [this, question, sell] { use<MessageBox>().ask(question, sell); };
    use<BuyPriceListUIHandler>().SellPriceShow(SELL_PANEL, price, ask, *use<GameSceneMediator>().popupLayer,
                                               true);
}

void InventoryHandler::sellSelection(const InventoryTab& tab, const std::vector<Id>& keys) const {
    // The sum shown is the server's totalGold, not the price worked out here. The select mode ends
    // even if the sale fails.
    runAsyncCmd(SelectSellInventoryCmd(tab.type, keys), {.busy = true}, [this, &tab](const Answer& answer) {
        if (answer.ok())
            use<MessageBox>().showMessage("売却が成功しました\n総額: " +
                                          std::to_string(answer.get<int64_t>("totalGold")));
        leaveSelectMode(tab);
    });
    // Runs as soon as the command is on its way, without waiting for the answer.
    use<BuyPriceListUIHandler>().BuyPriceClose();
}

// --- Slots

void InventoryHandler::onTouchArrangeBtn() {
    const InventoryTab& tab = use<InventoryPagingHandler>().currentTab();
    const auto merge = [this, &tab](MessageBox::Choice choice) {
        if (choice != MessageBox::Choice::YES) return;
        runAsyncCmd(MergeInventoryCmd(tab.type), {.busy = true}, [this, &tab](const Answer& answer) {
            // Ticked stacks are known by their slot index, and merging can move stacks to other
            // slots, so the selection is dropped. After a failure the slots are as before and it
            // may stay.
            if (answer.ok()) leaveSelectMode(tab);
        });
    };
    use<MessageBox>().show(
        {.text = use<LocalizeManager>().getString("TXT_INVENTORY_MERGE"), .onAnswer = merge});
}

void InventoryHandler::onUnlockBtn() { buyInventory(use<InventoryPagingHandler>().currentTab()); }

void InventoryHandler::buyInventory(const InventoryTab& tab) const {
    // The price depends on how many slots the player already has in this tab, so it is worked out
    // anew at each opening.
    const auto price = common::inventoryPagePrice(use<EnvironmentData>().settings.addInvenSlotPrice, tab.type,
                                                  use<InventoryListProxy>().getInventorySlotNum(tab.type));
    const auto buy = [this, &tab, price] {
        // Checked when the button is pressed, as the player's means can change while the panel is
        // open. On a shortage the panel stays, and nothing is sent.
        if (use<Prices>().findShortage(price))
            return use<MessageBox>().showMessage(
                use<LocalizeManager>().getErrorString(common::NOT_ENOUGH_ITEM));
        use<BuyPriceListUIHandler>().BuyPriceClose();
        // One purchase adds one page of slots, which is also what the price is for.
        use<BuyInventorySlotCmd>().run(tab.type, common::SLOTS_PER_PAGE);
    };
    use<BuyPriceListUIHandler>().BuyPriceShow(BUY_PANEL, price, buy, *use<GameSceneMediator>().popupLayer,
                                              true);
}

}
