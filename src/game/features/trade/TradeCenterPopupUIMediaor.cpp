/*
 * Shows how long the trade ship stays and takes candy for a longer stay or another ship. Both
 * buttons go through askToSpend, which asks the player, compares the candy in hand with the cost,
 * and then either runs the request or offers the missing candy. The commands themselves write the
 * new time or offer into TradingPetInfoListProxy, so what is left to do here is to close and
 * redraw.
 */
#include "game/features/trade/TradeCenterPopupUIMediaor.h"

#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/features/trade/TradeCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Mediator = TradeCenterPopupUIMediaor;
constexpr const char *UI = "TradeCenterPopupUI", *STATE = "tradeShipTimeWindow";

}

TradeCenterPopupUIMediaor::TradeCenterPopupUIMediaor(Game& game)
    : Popup(game, {.layout = UI, .state = STATE, .frame = "tradeShip_title", .popsButtons = true}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {UI, STATE, "tradeShipPopup_close", TOUCH_END, &Mediator::close},
        {UI, STATE, "tradeShipSlot_1", TOUCH_END, &Mediator::onTouchAddDay},
        {UI, STATE, "tradeShipSlot_2", TOUCH_END, &Mediator::onTouchReset},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GlobalEventHandler::RELOAD, [this] { close(); }); // the trade center closes too
}

// The costs are read from the settings at each opening; a refresh renews only the time.
void TradeCenterPopupUIMediaor::onOpen() {
    const auto& settings = use<EnvironmentData>().settings;
    layout().setText("tradeShip_cost_1", std::to_string(settings.tradeAddDayCost()));
    layout().setText("tradeShip_cost_2", std::to_string(settings.tradeResetCost()));
    updateWeeklyTime();
}

void TradeCenterPopupUIMediaor::updateWeeklyTime() {
    layout().setText("remainTime_txt",
                     use<TimeTexts>().getTimeFormatBySec(use<TradingPetInfoListProxy>().getRemainTime()));
}

// The ship keeps its sheep, so the list behind the window needn't be drawn again.
void TradeCenterPopupUIMediaor::onTouchAddDay() {
    askToSpend("TXT_TRADE_POPUP_MGS1", use<EnvironmentData>().settings.tradeAddDayCost(), [this] {
        runAsyncCmd(AddTradePetTimeCmd(), {.busy = true}, [this](const Answer&) { close(); });
    });
}

// Here the sheep change, so the tab is entered again once the window has closed.
void TradeCenterPopupUIMediaor::onTouchReset() {
    askToSpend("TXT_TRADE_POPUP_MGS2", use<EnvironmentData>().settings.tradeResetCost(), [this] {
        runAsyncCmd(GetTradeLimitPetListCmd(), {.busy = true}, [this](const Answer&) {
            close();
            use<InputModeProxy>().reenter(InputModeProxy::TRADEPETLIMIT_WINDOW);
        });
    });
}

void TradeCenterPopupUIMediaor::askToSpend(const char* question, int candies, std::function<void()> onYes) {
    // Copies the cost and onYes, since the answer comes after askToSpend has returned.
    const auto onAnswer = [=, this](MessageBox::Choice answer) {
        if (answer != MessageBox::Choice::YES) return;
        // The candy is counted when the player answers, not when the question appears. With a cost
        // of 30 and 12 in hand 18 are missing and offered; with 30 in hand nothing is missing and
        // onYes runs.
        const int64_t missing = candies - use<ItemListProxy>().getCash();
        if (missing <= 0) return onYes();
        // This window and the shop's popup go before the candy offer is opened.
        close();
        use<ShopPopupWindowMediator>().hide();
        use<Prices>().offerCandy(missing);
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString(question, candies),
                            .kind = MessageBox::Kind::CLOSABLE_QUESTION,
                            .onAnswer = whileOpen(onAnswer)});
}

}
