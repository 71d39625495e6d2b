/*
 * Binds the buttons of the candy popup, separately for each layout state, to handlers that start
 * the purchase, turn the popup to another state or close it.
 */
#include "game/features/store/CandyPopupUIHandler.h"

#include "game/features/store/CandyPopupMediator.h"
#include "game/features/store/purchaseMediator.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

CandyPopupUIHandler::CandyPopupUIHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    using Handler = CandyPopupUIHandler;
    // The same button can differ by state: "cancleButton" declines the offer in askBuyCandy, but
    // merely closes the popup in the other three.
    static constexpr Binding<Handler> BINDINGS[] = {
        {"CandyPopupUI", "askBuyCandy", "okButton", TOUCH_END, &Handler::onTouchedBuyCandyBtn},
        {"CandyPopupUI", "askBuyCandy", "cancleButton", TOUCH_END, &Handler::onDecline},
        {"CandyPopupUI", "askGotoShop", "okButton", TOUCH_END, &Handler::onGotoShop},
        {"CandyPopupUI", "successPurchase failPurchase", "okButton", TOUCH_END, &Handler::onClose},
        {"CandyPopupUI", "askGotoShop successPurchase failPurchase", "cancleButton", TOUCH_END,
         &Handler::onClose},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void CandyPopupUIHandler::onTouchedBuyCandyBtn() {
    // There is a pack here, as fillAskBuy closes the question when it has none. The popup stays
    // open, and purchaseCallback later turns it to the result.
    use<purchaseMediator>().purchase(*use<CandyPopupMediator>().candyInfo());
}

void CandyPopupUIHandler::onDecline() {
    use<CandyPopupMediator>().turnTo(CandyOpening::POPUP_STATE_FAILPURCHASE);
}

void CandyPopupUIHandler::onGotoShop() {
    use<PopupWindowManager>().closeAll();
    openShopTab(game(), ShopStateProxy::CANDY);
}

void CandyPopupUIHandler::onClose() { use<CandyPopupMediator>().close(); }

}
