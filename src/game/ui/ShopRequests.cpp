/*
 * Leads other features into the shop, either directly to a tab or after the player says yes to a
 * warning.
 */
#include "game/ui/ShopRequests.h"

#include "game/model/screen/InputModeProxy.h"

namespace game {

void openShopTab(Game& game, ShopStateProxy::Category category) {
    using enum InputModeProxy::Mode;
    // Indexed by the category's value, so the order must match the enum and a new category needs
    // its mode here.
    static constexpr InputModeProxy::Mode MODES[] = {
        SHOP_PET_WINDOW,    SHOP_PLANT_WINDOW, SHOP_DECO_WINDOW, SHOP_HOUSE_WINDOW,  SHOP_ITEM_WINDOW,
        SHOP_EXTEND_WINDOW, SHOP_CANDY_WINDOW, SHOP_GOLD_WINDOW, SHOP_GOTCHA_WINDOW,
    }; // by category
    game.use<ShopStateProxy>().setShopCategory(category);
    game.use<InputModeProxy>().update(MODES[category]);
}

void offerHouseShop(Game& game, std::string warning, MessageBox::Kind kind,
                    std::function<void()> beforeShop) {
    // The answer comes later, so the callback is copied, while the game is held by reference and
    // must outlive the box.
    const auto shopOverSheepPopulationCallback = [&game, beforeShop](MessageBox::Choice answer) {
        if (answer != MessageBox::Choice::YES) return;
        // Calling an empty std::function would throw.
        if (beforeShop) beforeShop();
        openShopTab(game, ShopStateProxy::HOUSE);
    };
    game.use<MessageBox>().show({std::move(warning), kind, shopOverSheepPopulationCallback});
}

}
