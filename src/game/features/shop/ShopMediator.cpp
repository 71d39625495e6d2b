/*
 * Runs the shop screen: it switches tabs, fills the row of cards and opens the shop from the main
 * menu or from a link. Most tabs stand for a product category kept in ShopStateProxy; a tap hands
 * the category to openShopTab, and onTabEnter reads it back to choose the products. The coupon tab
 * has no category and changes the input mode directly. Painting cards and handling taps on them
 * are left to ShopCards and ShopSlotHandler, and the longer lists to ShopPetListPopupMediator.
 */
#include "game/features/shop/ShopMediator.h"

#include "common/records/types/Shop.h"
#include "engine/Action.h"
#include "game/features/shop/ShopCards.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopSlotHandler.h"
#include "game/features/shop/shopCouponMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/Answer.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/player/OwnerChargeBonusProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/NoticeBoard.h"
#include "game/ui/ShopLinks.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/effects/EffectManager.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

using enum InputModeProxy::Mode;

namespace {

// Ties a tab's button to the input mode that shows it and to the category it sells. Highlighting,
// taps and links all search this table.
constexpr struct Tab {
    const char* button;
    InputModeProxy::Mode mode;
    // Empty for the coupon tab, which has no products. Code that reads the category must leave
    // that tab out.
    std::optional<ShopStateProxy::Category> category;
} TABS[] = {
    {"fw_shopPetBtn", SHOP_PET_WINDOW, ShopStateProxy::PET},
    {"fw_shopPlantBtn", SHOP_PLANT_WINDOW, ShopStateProxy::PLANT},
    {"fw_shopHouseBtn", SHOP_HOUSE_WINDOW, ShopStateProxy::HOUSE},
    {"fw_shopDecoBtn", SHOP_DECO_WINDOW, ShopStateProxy::DECO},
    {"fw_shopItemBtn", SHOP_ITEM_WINDOW, ShopStateProxy::ITEM},
    {"fw_shopExpandBtn", SHOP_EXTEND_WINDOW, ShopStateProxy::EXTEND},
    {"fw_QVNButton6", SHOP_GOTCHA_WINDOW, ShopStateProxy::GOTCHA},
    {"flButton1", SHOP_GOLD_WINDOW, ShopStateProxy::GOLD},
    {"fw_shopCandyBtn", SHOP_CANDY_WINDOW, ShopStateProxy::CANDY},
    {"fw_shopCouponBtn", SHOP_COUPON_WINDOW, {}},
};

// The states of the layout MainUI in which the shop's buttons are bound; a new tab needs its state
// here as well as a row in TABS.
constexpr const char* STATES =
    "shopPet shopPlant shopHouse shopDeco shopItem shopExtend shopGotcha shopGold shopCandy shopCoupon";
constexpr const char* LIST = "FW_shopListBase";
constexpr float LIST_MARGIN = 14; // before the first card and after the last

// A free function, because its result is needed for the base class, before the members of
// ShopMediator exist.
std::vector<InputModeProxy::Mode> tabModes() {
    std::vector<InputModeProxy::Mode> modes;
    for (const Tab& tab : TABS) modes.push_back(tab.mode);
    return modes;
}

}

// The base gets the modes of all tabs, so one screen serves them all. The list passes a tapped
// card on by its row number, not by its product.
ShopMediator::ShopMediator(Game& game)
    : HudScreen(game, tabModes())
    , list_(game,
            {.cell = ShopCards::LAYOUT,
             .fill = [this](Cell& card,
                            const Product& product) { use<ShopCards>().setShopSlotByInfo(card, product); },
             .tap = [this](Cell& card,
                           const Product&) { use<ShopSlotHandler>().onSelectShopSlot(card.row()); }}) {
    using enum UiEventKind;
    static constexpr Binding<ShopMediator> BINDINGS[] = {
        {"MainUI", STATES, "fw_shopCouponBtn", TOUCH_END, &ShopMediator::onCouponTabTouch},
        {"MainUI", STATES, "fw_shopCloseBtn", TOUCH_END, &ShopMediator::onCloseTouch},
        {"MainUI", STATES, "flEmptyButton14", TOUCH_END, &ShopMediator::onCloseTouch},
        {"MainUI", STATES, "fw_event_btn", TOUCH_END, &ShopMediator::onEventBtnTouchEnd},
        {"MainUI", STATES, "fw_bonus_btn", TOUCH_END, &ShopMediator::onChargeBonusTouchEnd},
        {"MainUI", "shopDeco", "fwQVN_TimeSaleBtn", TOUCH_END, &ShopMediator::onTimeSaleTouch},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // The binding differs from tab to tab only in the button. The coupon tab is skipped because it
    // has its own handler above; onTabTouch would find no category for it.
    for (const Tab& tab : TABS) {
        const Binding<ShopMediator> binding[] = {
            {"MainUI", STATES, tab.button, TOUCH_END, &ShopMediator::onTabTouch}};
        if (tab.category) use<UiEvents>().bind(*this, binding);
    }

    // The menu names no tab, so the shop opens at the category that ShopStateProxy holds.
    use<MainUIMediator>().setCommand(MainUIMediator::SHOP, {[this] {
                                         openShopTab(this->game(), use<ShopStateProxy>().getShopCategory());
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
                                     }});
    use<ShopLinks>().setOpener([this](const ShopTarget& target) { follow(target); });
}

// --- Showing a tab

void ShopMediator::onTabEnter() {
    // The modes in the table differ, so at most one tab is shown as the current one.
    for (const Tab& tab : TABS) showTab(layout(), tab.button, use<InputModeProxy>().is({tab.mode}));
    showProducts();
    onCandyShopEnter();
    couponVisibleForAppleReview();
}

// A candy field just bought, say, makes the next one dearer.
void ShopMediator::onRefresh() {
    // ShopProducts isn't asked for a new list here. The notice and the bonus are looked up again,
    // since either may have come or gone in the meantime.
    list_.refresh();
    onCandyShopEnter();
}

void ShopMediator::showProducts() {
    const auto widget = layout().getComponent<Lanholm::UIFlowScrollList>(LIST);
    // Without the list in the layout nothing is changed, the sold-out sign included.
    if (!widget) return;
    // The list spans the whole screen in width and keeps its own height; this is done before the
    // cards are put in.
    widget->setSize({layout().root()->size().width, widget->size().height});
    widget->setMargin(LIST_MARGIN);
    list_.show(layout(), LIST, use<ShopProducts>().getList(use<ShopStateProxy>().getShopCategory()));
    layout().setVisible("soldOut", list_.rows().empty());
}

void ShopMediator::onCandyShopEnter() const {
    const bool hasNotice = use<NoticeBoard>().haveCandyWindow();
    layout().setVisible("fw_Event_Layer", hasNotice);
    engine::Node& sprite = layout().at("fw_Event_Sprite");
    // This method runs on each tab change and each refresh, so without the test one more endless
    // action would be started every time.
    if (hasNotice && !sprite.running()) { // unless it wriggles already
        // The sprite runs the action that holds this callback. A shared pointer in it would close
        // a circle and keep the sprite alive, hence the weak one.
        const auto wriggle = [this, weak = sprite.weak_from_this()] {
            use<EffectManager>().wriggleEffect(weak.lock(), {.isPlaySound = false});
        };
        sprite.run(action::repeatAction(action::sequence({action::delay(1), action::callback(wriggle)})));
    }

    std::string end = use<OwnerChargeBonusProxy>().getData().expiredAt;
    // Works on a copy, so the record keeps its blank. On the label, a date and a time parted by a
    // blank come to stand on two lines.
    std::ranges::replace(end, ' ', '\n');
    layout().setVisible("fw_bonus_layer", runningBonus() != nullptr);
    layout().setText("fw_bonus_limit_label", end);
}

void ShopMediator::couponVisibleForAppleReview() const {
    Lanholm::App& app = game().app();
    if (app.device().getMeta("platform") == "ios" && app.installation().getCurrentBuildVersion() == "1.0.9")
        layout().setVisible("fw_shopCouponBtn", false);
}

// Null means either that the player has no bonus or that its type isn't in the table. Both callers
// treat the two alike: no layer, no message.
const common::ChargeBonusType* ShopMediator::runningBonus() const {
    const auto& bonus = use<OwnerChargeBonusProxy>();
    if (!bonus.haveBonus()) return nullptr;
    return use<EnvironmentData>().chargeBonusTypeList.find(bonus.getData().bonusTypeId);
}

std::optional<ShopMediator::Slot> ShopMediator::getCurrentShopSlot(int index) const {
    const auto widget = list_.widget();
    const engine::NodePtr slot = widget ? widget->getSlot(index) : nullptr;
    engine::Node* background = slot ? slot->findChild("FW_shopSlot_Base") : nullptr;
    // Empty if the list has no widget, the index no slot or the slot no background.
    if (!background) return {};
    // The widget's slots and the list's rows must run in the same order, as one index serves both.
    // The shared pointer keeps the background alive for as long as the caller holds the Slot.
    return Slot{background->shared_from_this(), list_.rows().at(static_cast<std::size_t>(index))};
}

void ShopMediator::follow(const ShopTarget& target) {
    // OTHER marks a link that names no kind of decoration; the category chosen last then stays.
    if (target.decoCategory != common::ItemCategory::OTHER)
        use<ShopStateProxy>().setShopDecoCategory(target.decoCategory);
    // The link's mode has to be that of a tab with a category, which excludes the coupon tab.
    openShopTab(game(), *std::ranges::find(TABS, target.mode, &Tab::mode)->category);
    // The row is counted within the link's own tab, so the tab is switched first.
    if (target.scrollIndex) list_.scrollTo(*target.scrollIndex);
    if (!target.popupState) return;

    auto& details = use<ShopPetListPopupMediator>();
    const auto& data = use<EnvironmentData>();
    // A link to the pet tab opens the list of one pet family; from any other tab the decoration
    // category decides. If the table doesn't know the family or category, no list is opened.
    if (target.mode == SHOP_PET_WINDOW) {
        if (const auto* family = data.petClassTypeList.find(target.popupPetClassId)) details.show(*family);
    } else if (const auto* category = data.decoTypicalTypeList.find(nameOf(target.decoCategory))) {
        details.show(*category);
    }
    if (target.popupScrollIndex) details.scrollTo(*target.popupScrollIndex);
}

// --- Taps

void ShopMediator::onTabTouch(const UiEvent& tap) {
    const auto isTapped = [&](const Tab& tab) { return tap.componentId == tab.button; };
    // Both the search and the category are certain to be there, since only buttons of tabs with a
    // category are bound to this handler.
    openShopTab(game(), *std::ranges::find_if(TABS, isTapped)->category);
}

void ShopMediator::onCouponTabTouch() {
    use<InputModeProxy>().update(SHOP_COUPON_WINDOW);
    use<shopCouponMediator>().initShopCouponLabel();
}

void ShopMediator::onTimeSaleTouch() { use<InputModeProxy>().update(SHOP_DECO_WINDOW); }

void ShopMediator::onCloseTouch() {
    use<ShopPetListPopupMediator>().hide();
    close();
}

void ShopMediator::onEventBtnTouchEnd() { use<NoticeBoard>().openCandyWindow(); }

void ShopMediator::onChargeBonusTouchEnd() {
    // Looked up anew at the tap: if the bonus has gone since the button was shown, nothing
    // happens.
    const auto* type = runningBonus();
    if (!type) return;
    const auto end = TimeTexts::getTimeTableWithTimeString(use<OwnerChargeBonusProxy>().getData().expiredAt);
    use<MessageBox>().tell("CHARGE_BONUS_DESC", end.year, end.month, end.day, end.hour, end.minute,
                           type->rewardText);
}

}
