/*
 * Keeps a stack of ways back for a purchase interrupted by a lack of money. A leg is planned
 * first, goes on the stack when the shop is open, and comes off once enough is held. Leaving the
 * shop empties the stack but spares the planned leg.
 */
#include "game/ui/MoneyDetour.h"

#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/ShopStateProxy.h"

namespace game {

using enum InputModeProxy::Mode;

MoneyDetour::MoneyDetour(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] {
        if (!use<InputModeProxy>().isInShop()) forget();
    });
}

// The caller gets the owning pointer and purchase_ only watches it, so dropping the token ends the
// purchase. A later call replaces an earlier one.
Token MoneyDetour::setPurchase(Step reopen) {
    auto purchase = std::make_shared<Step>(std::move(reopen));
    purchase_ = purchase;
    return purchase;
}

void MoneyDetour::plan(const common::Id& money, int64_t needed) { planned_ = Leg{money, needed, wayBack()}; }

// Empty where the player wasn't buying anything.
MoneyDetour::Step MoneyDetour::wayBack() const {
    const auto& mode = use<InputModeProxy>();
    const auto purchase = purchase_.lock();
    const bool isPlanting = mode.is({PLANTING_FROM_SHOP});
    if (!purchase && !isPlanting && !mode.isInShop() && !mode.isInTradeCenter() && !mode.isPlacing() &&
        !mode.is({INVENTORY_DECO_WINDOW, INVENTORY_ITEM_WINDOW, CHARM_BATTLE_MAIN}))
        return nullptr;
    const auto& shop = use<ShopStateProxy>();
    // Everything is copied now, because the detour changes the shop's state and the purchase's
    // token may be gone by then. The screen is restored before reopen runs on it.
    return [this, screen = isPlanting ? SHOP_PLANT_WINDOW : mode.currentInputMode(),
            param = mode.currentParam(), tab = shop.getShopCategory(), count = shop.getShopEtcItemBuyNum(),
            reopen = purchase ? *purchase : nullptr] {
        use<ShopStateProxy>().setShopCategory(tab);
        use<ShopStateProxy>().setShopEtcItemBuyNum(count);
        use<InputModeProxy>().update(screen, param);
        if (reopen) reopen();
    };
}

void MoneyDetour::begin() {
    if (planned_ && planned_->back && use<InputModeProxy>().isInShop()) legs_.push_back(std::move(*planned_));
    planned_.reset();
}

void MoneyDetour::comeBack() {
    if (legs_.empty() || use<ItemListProxy>().getItemNum(legs_.back().money) < legs_.back().needed) return;
    // Taken off the stack before it runs: the step changes the input mode, and the observer may
    // then clear legs_.
    const Step back = std::move(legs_.back().back);
    legs_.pop_back();
    back();
}

void MoneyDetour::forget() { legs_.clear(); }

}
