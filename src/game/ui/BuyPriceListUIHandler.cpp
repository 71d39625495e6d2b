/*
 * Shows a price as a list of rows, either for buying, with what the player holds beside what is
 * needed, or for selling. BuyPriceShow() and SellPriceShow() both go through open(), which closes
 * a panel that is still up, stores the new rows and callback, and fills the list. While it is
 * open, a changed number fills the rows again, and a tap on a row that is short offers a way to
 * get the rest. Closing clears the rows and callbacks.
 */
#include "game/ui/BuyPriceListUIHandler.h"

#include "common/Saturate.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "game/lib/Answer.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/insertComma.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::Attr;
using common::PriceRow;

namespace {

using Handler = BuyPriceListUIHandler;
constexpr int ABOVE_ALL = 900000000;
constexpr engine::Color SHORT{238, 38, 25}, ENOUGH{128, 78, 37};

}

BuyPriceListUIHandler::BuyPriceListUIHandler(Game& game)
    : Window(game, {.layout = "BuyPriceListUI"})
    , list_(game, {.cell = "ShopPriceSlotUI",
                   .perPage = 3,
                   .fill = [this](Cell& cell, const PriceRow& row) { fillRow(cell, row); },
                   .tap = [this](Cell&, const PriceRow& row) { onRowTap(row); }}) {
    using enum UiEventKind;
    static constexpr Binding<Handler> BINDINGS[] = {
        {"BuyPriceListUI", "middle sellprice", "FW_ShopPopup_buyBtn", TOUCH_END, &Handler::onConfirm},
        {"BuyPriceListUI", "middle sellprice", "btn_close", TOUCH_END, &Handler::BuyPriceClose},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // After a lost answer the farm loads again; what the panel offers may have been bought or sold already.
    observe(InputModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isLoadingFarm()) BuyPriceClose();
    });
}

void BuyPriceListUIHandler::BuyPriceShow(engine::Point position, Prices::Price rows, Callback confirm,
                                         engine::Node& parent, bool modal, Callback customCloseCallback) {
    open("middle", position, std::move(rows), std::move(confirm), parent, modal);
    // Set only after open(), which closes the previous panel and runs the close callback it finds.
    // Set earlier, the new owner's callback would be run for the old panel.
    customCloseCallback_ = std::move(customCloseCallback);
}

void BuyPriceListUIHandler::SellPriceShow(engine::Point position, Prices::Price rows, Callback confirm,
                                          engine::Node& parent, bool modal) {
    open("sellprice", position, std::move(rows), std::move(confirm), parent, modal);
}

void BuyPriceListUIHandler::open(const char* state, engine::Point position, Prices::Price rows,
                                 Callback confirm, engine::Node& parent, bool modal) {
    const engine::NodePtr holder = parent.shared_from_this(); // closing the open panel may remove the parent
    BuyPriceClose();
    // The new values are stored after the close, as onClose() clears rows and callbacks, and
    // before Window::open(), as makeLayout() hangs the panel on parent_.
    parent_ = holder;
    currentInfo_ = std::move(rows);
    currentBuyCallback_ = std::move(confirm);
    // A number set for the previous panel does not carry over.
    num_ = 1;

    Window::open();
    layout().setState(state);
    layout().root()->setPosition(position);
    layout().setVisible("modal", modal);
    layout().setVisible("btn_close", modal);
    CustomAction::runWindowOpenAction(game(), *layout().root());
    showRows();
}

std::shared_ptr<Layout> BuyPriceListUIHandler::makeLayout() {
    auto panel = Window::makeLayout();
    // parent_ does not keep the node alive. If it is gone, the panel stays unattached, and the
    // next onRefresh() removes it for not being on stage.
    if (const auto parent = parent_.lock()) parent->add(panel->root(), ABOVE_ALL);
    return panel;
}

// What was short may have been bought, or come with the late answer to something done on the farm.
void BuyPriceListUIHandler::onRefresh() { layout().root()->onStage() ? list_.refresh() : remove(); }

void BuyPriceListUIHandler::BuyPriceClose() {
    if (!isOpen()) return;
    // Copied because onClose() empties the member. It runs after the removal, so an owner that
    // calls BuyPriceClose() again from it returns at the check above.
    const Callback closeOwner = customCloseCallback_;
    remove();
    if (closeOwner) closeOwner();
}

void BuyPriceListUIHandler::onClose() {
    currentInfo_.clear();
    currentBuyCallback_ = customCloseCallback_ = nullptr;
}

void BuyPriceListUIHandler::BuyPricePopupSetNum(int num) {
    if (!isOpen()) return;
    // Stored before the rows are filled again. With no panel open the number is dropped.
    num_ = num;
    showRows();
}

void BuyPriceListUIHandler::showRows() { list_.show(layout(), "priceList", currentInfo_); }

void BuyPriceListUIHandler::fillRow(Cell& cell, const PriceRow& row) const {
    attachThumbnail(game(), cell.at("icon"), thumbnailOfRow(row.attr), row.id, 1);
    const int64_t need = needOf(row), held = use<Prices>().heldOf(row);
    // Holding 1,200 of 3,000 reads "1,200 / 3,000" in the SHORT colour with the "notenough" mark.
    // Holding exactly what is needed is not short, and a sale shows the bare amount in the ENOUGH
    // colour.
    const bool isShort = isBuying() && held < need;
    cell.setText("price", (isBuying() ? insertComma(held) + " / " : "") + insertComma(need));
    cell.at("price").setColor(isShort ? SHORT : ENOUGH);
    cell.setVisible("notenough", isShort);
}

void BuyPriceListUIHandler::onRowTap(const PriceRow& row) {
    if (!isOpen() || !isBuying() || row.attr != Attr::ITEM) return;
    // With 3,000 needed and 1,200 held, 1,800 are missing. Gold and cash lead to their shop tabs
    // and close the panel; another item is offered for purchase in just the missing number, and
    // one without type information is passed over.
    const int64_t shortfall = needOf(row) - use<Prices>().heldOf(row);
    if (shortfall <= 0) return;
    const bool isGold = row.id == common::ItemType::MONEY;
    if (isGold || row.id == common::ItemType::CASH) {
        use<ScreenLinks>().questGotoUrlParser(isGold ? "ui://shop/gold" : "ui://shop/cash");
        BuyPriceClose();
    } else if (const auto* item = use<ItemTypeListProxy>().getEtcItemInfo(row.id)) {
        offerShortfall(*item, common::saturate(static_cast<double>(shortfall)));
    }
}

void BuyPriceListUIHandler::offerShortfall(const common::EtcItemType& item, int shortfall) {
    // An item without a price cannot be bought, and front() below needs at least one row.
    if (item.buyPrice.empty()) return use<MessageBox>().tell("NOT_FOR_SALE", item.name, item.description);
    const PriceRow each = item.buyPrice.front();
    // The total is multiplied in 64 bits: 2,000,000 each for 2,000 pieces makes 4,000,000,000,
    // more than a 32-bit int holds. The question names only the first row of the price.
    const std::string question =
        use<LocalizeManager>().getString("ASK_CHARE_MATERIAL", int64_t{each.amount} * shortfall, item.name,
                                         shortfall, use<Prices>().nameOf(each));
    // The item is captured by reference and read once the player answers, so it has to outlive the
    // question; a local copy would not do.
    use<MessageBox>().ask(question, [this, &item, shortfall] {
        if (use<Prices>().checkCanBuyItem(item.buyPrice, shortfall)) return BuyPriceClose();
        use<BuyItemCmd>().run(item.id, shortfall);
    });
}

// Confirming does not close the panel by itself; that is up to the callback.
void BuyPriceListUIHandler::onConfirm() {
    if (const Callback confirm = currentBuyCallback_) confirm(); // a copy: it may close the panel
}

}
