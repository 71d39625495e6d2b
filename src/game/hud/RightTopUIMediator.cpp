#include "game/hud/RightTopUIMediator.h"

#include "game/lib/insertComma.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Mediator = RightTopUIMediator;
namespace ItemType = common::ItemType;
constexpr const char* GOLD = "fwCoinViewer";
constexpr const char* CANDY = "fwCashViewer";

}

RightTopUIMediator::RightTopUIMediator(Game& game)
    : TopBar(game, "RightTopUI", Corner::RIGHT, 3) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"RightTopUI", "rootState", GOLD, TOUCH_END, &Mediator::onTouchGold},
        {"RightTopUI", "rootState", CANDY, TOUCH_END, &Mediator::onTouchCandy},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    const auto refresh = [this] { update(); };
    observe(ItemListProxy::UPDATE, refresh);
    observe(ItemListProxy::UPDATE_LIST, refresh);
    observe(ItemListProxy::REMOVE_LIST, refresh);
    observe(ItemListProxy::UPDATE_SHOW_VALUE, refresh);
    observe(InputModeProxy::UPDATE, [this] { show(); });
    update();
}

// Nothing is earned on another player's farm.
bool RightTopUIMediator::hasPlace() const {
    return use<CurrentFarmInfoProxy>().isMyFarm() && use<InputModeProxy>().shows(InputModeProxy::RIGHT_BAR);
}

void RightTopUIMediator::update() {
    const auto& items = use<ItemListProxy>();
    bar().setText("fwQVN_coin_txt", insertComma(items.getShowNum(ItemType::MONEY)));
    bar().setText("fwQVN_cash_txt", insertComma(items.getShowNum(ItemType::CASH)));
}

// Coins that land one after the other are counted together.
void RightTopUIMediator::updateGold(int64_t gained) {
    risingGold_ = gained + (isGainShown(GOLD) ? risingGold_ : 0);
    showGain(GOLD, "+ " + std::to_string(risingGold_) + "Gold", {248, 234, 100}, {90, 57, 36});
}

void RightTopUIMediator::updateCandy(int64_t gained) {
    const int64_t now = use<ItemListProxy>().getItemNum(ItemType::CASH);
    showGain(CANDY, std::to_string(now - gained) + "▶" + std::to_string(now), {244, 138, 107}, {110, 80, 50});
}

engine::Point RightTopUIMediator::getGoldGoalPoint() const { return middleOf(GOLD); }
engine::Point RightTopUIMediator::getCandyGoalPoint() const { return middleOf(CANDY); }

void RightTopUIMediator::onTouchGold(const UiEvent& tap) { showHint(tap, "UF_COIN_DESC"); }
void RightTopUIMediator::onTouchCandy(const UiEvent& tap) { showHint(tap, "UF_CASH_DESC"); }

}
