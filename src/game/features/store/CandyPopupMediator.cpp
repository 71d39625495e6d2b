/*
 * Shows the candy popup in one of four layout states and fills its texts from the opening it was
 * queued with. A request for a pack or a report of missing candy queues an opening; onOpen then
 * picks the state, places the keeper and fills in the text. The pack on offer is remembered beyond
 * its opening, because the purchase and its outcome refer to it later.
 */
#include "game/features/store/CandyPopupMediator.h"

#include "common/records/types/Shop.h"
#include "common/rules/Prices.h"
#include "engine/Action.h"
#include "game/lib/Config.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/Prices.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SpecialPoint.h"

#include <iomanip>
#include <sstream>

namespace game {

using enum CandyOpening::State;

namespace {

// Indexed by CandyOpening::State, so the order here must stay that of the enum.
constexpr const char* LAYOUT_STATES[] = {"askBuyCandy", "askGotoShop", "successPurchase", "failPurchase"};
constexpr engine::Point KEEPER_RISE{0, 50};

}

CandyPopupMediator::CandyPopupMediator(Game& game)
    : Popup(game, {.layout = "CandyPopupUI", .frame = "popupBG", .popsButtons = true}) {
    // While an opening is still in the queue a further shortage is dropped, so the same question
    // doesn't pile up.
    use<Prices>().setCandyOffer([this](std::optional<int64_t> missing) {
        if (!isExistInQueue()) showOnTop({.state = POPUP_STATE_ASKGOTOSHOP, .requireNum = missing});
    });
    observe(ShopRequests::ASK_BUY_CANDY, [this](const common::Id& packId) {
        show({.state = POPUP_STATE_ASKBUYCANDY, .info = use<EnvironmentData>().candyInfoList.find(packId)});
    });
}

void CandyPopupMediator::turnTo(CandyOpening::State state) {
    close();
    show({.state = state});
}

void CandyPopupMediator::onOpen() {
    const CandyOpening opening = param();
    layout().setState(LAYOUT_STATES[opening.state]);
    send(ShopRequests::HIDE_DETAIL_LIST);
    placeKeeper();
    if (opening.state == POPUP_STATE_ASKBUYCANDY) return fillAskBuy();
    if (opening.state == POPUP_STATE_SUCCESSPURCHASE) return fillSuccess();
    if (opening.state == POPUP_STATE_ASKGOTOSHOP && opening.requireNum)
        layout().setText("popupTitle", use<LocalizeManager>().getString("TXT_ASKGOTO_CANDYSHOP_TITLE",
                                                                        *opening.requireNum));
}

void CandyPopupMediator::placeKeeper() const {
    engine::Node& keeper = layout().at("mishell");
    const engine::Point corner = SpecialPoint::getPoint(SpecialPoint::PT_RIGHT_BOTTOM, *layout().root());
    // The question shows the keeper standing in the corner. In the other states it starts
    // KEEPER_RISE short of the corner and moves by the same amount, so it ends in the same place.
    if (isAskingToBuy()) return keeper.setPosition(corner);
    keeper.setPosition(corner - KEEPER_RISE);
    keeper.run(action::easeElasticOut(action::moveBy(KEEPER_RISE, 0.3f), 2));
}

CandyPopupMediator::Offer CandyPopupMediator::offerOf(const common::CandyInfo& pack) const {
    // An unknown charge history counts as no purchase yet, so the pack is then counted as a first
    // one.
    const bool isFirst = !use<OwnerInfoProxy>().getAlreadyChargedUser().value_or(false);
    const std::string language = use<Config>().currentLanguage;
    const bool inYen = language == "ja" || language == "ko";
    std::ostringstream price;
    // Without std::fixed no zeros are added: 120 prints as "120" and 0.99 as "0.99". The default
    // precision of 6 would turn 1234567 into "1.23457e+06".
    price << std::setprecision(12) << (inYen ? pack.cost.JPY : pack.cost.USD);
    return {pack.name + "(" + std::to_string(common::candiesOf(pack, isFirst)) + ")", inYen ? "￥" : "$",
            price.str()};
}

void CandyPopupMediator::fillAskBuy() {
    // An opening without a pack closes before candyInfo_ is touched, which keeps the pack offered
    // before.
    if (!param().info) return close();
    candyInfo_ = param().info;
    const Offer offer = offerOf(*candyInfo_);
    layout().setText("popupInfo",
                     use<LocalizeManager>().getString("BUY_CASH", offer.what, offer.currency, offer.price));
}

void CandyPopupMediator::fillSuccess() const {
    // Goes to another tab and back, so that the packs are drawn anew, without the bonus for a first purchase.
    openShopTab(game(), ShopStateProxy::HOUSE);
    openShopTab(game(), ShopStateProxy::CANDY);
    layout().setText("popupInfo", use<LocalizeManager>().getString("SUCCESS_PURCHASE"));
}

}
