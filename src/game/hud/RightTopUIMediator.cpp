/*
 * Chooses which state of the bar shows and fills in its amounts. onInputModeUpdate decides by
 * input mode, farm and friendship, showVariant sets the state and the place, and update writes the
 * texts. Changed items or friend points need only update, while a changed friend list runs the
 * whole choice again, since it can call for another state. Each place is reckoned from home_, the
 * bar's position in the corner, which the constructor sets first.
 */
#include "game/hud/RightTopUIMediator.h"

#include "engine/Label.h"
#include "game/hud/MainUI.h"
#include "game/lib/insertComma.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/SpecialPoint.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Mediator = RightTopUIMediator;
constexpr const char* GOLD = "fwCoinViewer";
constexpr const char* CANDY = "fwCashViewer";
constexpr float BESIDE_BUTTON = 10, AMOUNT_SIZE = 11;

// Names the layout state for a friendship. A mere recommendation counts as no friendship, and a
// state not listed here falls to the last variant.
const char* variantOf(FriendState friendship) {
    switch (friendship) {
    case FriendState::NONE:
    case FriendState::RECOMMEND: return "friendUInotFriend";
    case FriendState::REQUEST_RECV: return "friendUIRecvRequest";
    case FriendState::ACCEPT: return "friendUI";
    default: return "friendUInoneAccept";
    }
}

// `room`: how many letters of the usual size fit beside the picture. A longer amount gets smaller ones.
void showAmount(Layout& bar, const char* id, int64_t amount, float room) {
    const auto label = bar.getComponent<engine::Label>(id);
    if (!label) return;
    const std::string text = insertComma(amount);
    engine::Font font = label->font();
    // The separators count as letters too. With room for 7, the text "1,234,567" has 9 letters and
    // gets size 11 * 7 / 9, about 8.6; a text of 7 letters or fewer keeps 11.
    font.size = AMOUNT_SIZE * std::min(1.f, room / static_cast<float>(text.size()));
    label->setFont(font);
    label->setText(text);
}

}

RightTopUIMediator::RightTopUIMediator(Game& game)
    : TopBar(game, "RightTopUI", 3) {
    const auto goToCorner = [this] {
        const auto [width, height] = layout().root()->size();
        home_ = SpecialPoint::getPoint(SpecialPoint::PT_RIGHT_TOP) - engine::Point{width, height};
        layout().root()->setPosition(home_);
    };
    // Has to come before the first showVariant, which places the bar relative to home_.
    goToCorner();
    observe(GameSceneMediator::RESHAPED, goToCorner);

    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"RightTopUI", "rootState shopUI tradeCenterUI charmBattleUI", "fwQVN_cash_charge_btn", TOUCH_END,
         &Mediator::onTouchCashChargeBtn},
        {"RightTopUI", "rootState", "cash_Btn", TOUCH_END, &Mediator::onTouchCashChargeBtn},
        {"RightTopUI", "rootState shopUI", "flButton7", TOUCH_END, &Mediator::onTouchGold},
        {"RightTopUI", "rootState shopUI", "flButton6", TOUCH_END, &Mediator::onTouchCandy},
        {"RightTopUI", "friendUInotFriend", "request_friend", TOUCH_END, &Mediator::onRequestFriend},
        {"RightTopUI", "friendUIRecvRequest", "request_friend", TOUCH_END, &Mediator::onAcceptRequest},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    const auto refresh = [this] { update(); };
    observe(ItemListProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE_LIST, refresh);
    observe(ItemListProxy::REMOVE_LIST, refresh);
    observe(ItemListProxy::UPDATE_SHOW_VALUE, refresh);
    observe(FriendApProxy::UPDATE, refresh);
    // Friendship selects the layout state, so new texts alone wouldn't do. Notices that come
    // before the module has started are passed over.
    const auto followFriendship = [this] {
        if (isStarted()) onInputModeUpdate();
    };
    observe(SocialFriendInfoProxy::UPDATE_LIST, followFriendship);
    observe(SocialFriendInfoProxy::REMOVE_LIST, followFriendship);
}

// The order of the tests matters. The trade center and the charm battle come before the question
// of whose farm it is, so they get their own variant on any farm. The shop comes after it, so on
// another player's farm the friend's variant stays.
void RightTopUIMediator::onInputModeUpdate() {
    const auto& mode = use<InputModeProxy>();
    if (!mode.shows(InputModeProxy::RIGHT_BAR)) return setShown(false);
    setShown(true);
    if (mode.isInTradeCenter()) return showVariant("tradeCenterUI", "closeTradeCenterBtn");
    if (mode.is({InputModeProxy::CHARM_BATTLE_MAIN}))
        return showVariant("charmBattleUI", "closeCharmBattleBtn");
    if (!isMyFarm()) return friendFarmUpdate();
    if (mode.isInShop()) return showVariant("shopUI", "fw_shopCloseBtn");
    showVariant("rootState");
}

// In a full screen of the HUD the bar makes room for its close button.
void RightTopUIMediator::showVariant(const char* state, const char* closeButton) {
    layout().setState(state);
    engine::Point position = home_;
    // For example, with home_ at (400, 280) and a button of 30 by 30, the bar goes to (400 - 30 -
    // 10, 280 + 10 - 15) = (360, 275). If no button is named or found, it stays at home_.
    if (const auto button = closeButton ? use<MainUI>().getComponent(closeButton) : nullptr)
        position = home_ + engine::Point{-button->size().width - BESIDE_BUTTON,
                                         BESIDE_BUTTON - button->size().height / 2};
    layout().root()->setPosition(position);
    update();
}

void RightTopUIMediator::friendFarmUpdate() {
    const Id host = use<CurrentFarmInfoProxy>()->userId;
    // Farms with the id 0 or a negative one have no player to befriend, so the bar that
    // onInputModeUpdate has just shown is hidden again. isNumber() is asked first, so an id that
    // is no number goes on to the friendship.
    if (host.isNumber() && host.number() <= 0) return setShown(false);
    showVariant(variantOf(use<SocialFriendInfoProxy>().stateOf(host)));
    if (const auto waiting = layout().getComponent("flScale9Sprite1")) waiting->setColor({80, 80, 80});
    // A window that hides the farm has its close button there.
    const bool isFree = use<InputModeProxy>().shows(InputModeProxy::MAP);
    for (const char* id : {"request_friend", "flScale9Sprite1", "waiting"}) layout().setVisible(id, isFree);
}

void RightTopUIMediator::onRequestFriend() {
    runAsyncCmd(RequestSocialFriendCmd(use<CurrentFarmInfoProxy>()->userId), CommandProgress{.busy = true});
}

void RightTopUIMediator::onAcceptRequest() {
    runAsyncCmd(AcceptSocialFriendCmd(use<CurrentFarmInfoProxy>()->userId), CommandProgress{.busy = true});
}

// On another farm only the two friend counts are written, and the player's own amounts are left
// alone.
void RightTopUIMediator::update() {
    if (!isMyFarm()) {
        layout().setText("steal_num", std::to_string(use<FriendApProxy>()->feed));
        layout().setText("help_num", std::to_string(use<FriendApProxy>()->help));
        return;
    }
    // Gold, candies and bills use the shown values, which may lag behind what the player owns
    // while gains are still flying. Gold shrinks from the 11th letter on, candies from the 8th.
    const auto& items = use<ItemListProxy>();
    showAmount(layout(), "fwQVN_coin_txt", items.getShowMoney(), 10);
    showAmount(layout(), "fwQVN_cash_txt", items.getShowCash(), 7);
    layout().setText("bill_txt", insertComma(items.getShowBill()));
    layout().setText("battle_ticket_txt", insertComma(items.getBattleTicket()));
    layout().setText("fw_gotchaTicket_txt1", std::to_string(items.getGotchaTicket()));
}

void RightTopUIMediator::updateGold(int64_t gained) const {
    showFloat({GOLD, {1, 0.5f}, {248, 234, 100}, {90, 57, 36}}, "+ " + std::to_string(gained) + "Gold");
}

// `gained` must be the whole gain, not one coin's part, because the earlier amount is reckoned
// back from the present one: with 25 candies after a gain of 5 it reads 20▶25. It takes getCash()
// rather than the shown value, so the text is the same for each coin of that gain.
void RightTopUIMediator::updateCandy(int64_t gained) const {
    const int64_t now = use<ItemListProxy>().getCash();
    showFloat({CANDY, {1, 0.5f}, {244, 138, 107}, {110, 80, 50}},
              std::to_string(now - gained) + "▶" + std::to_string(now));
}

// Both pass on the x of the corner place, not that of a bar moved aside for a close button.
engine::Point RightTopUIMediator::getGoldGoalPoint() const { return goalPoint(GOLD, home_.x); }
engine::Point RightTopUIMediator::getCandyGoalPoint() const { return goalPoint(CANDY, home_.x); }

// The category is set before the mode changes, so it is already in place for whatever reacts to
// the new mode.
void RightTopUIMediator::onTouchCashChargeBtn() {
    use<ShopStateProxy>().setShopCategory(ShopStateProxy::CANDY);
    use<InputModeProxy>().update(InputModeProxy::SHOP_CANDY_WINDOW);
}

void RightTopUIMediator::onTouchGold(const UiEvent& tap) {
    use<HintModeProxy>().setHintTarget(tap.component, HintModeProxy::UF_COIN_DESC);
}

void RightTopUIMediator::onTouchCandy(const UiEvent& tap) {
    use<HintModeProxy>().setHintTarget(tap.component, HintModeProxy::UF_CASH_DESC);
}

}
