#pragma once
#include "common/Id.h"
#include "game/lib/Notice.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

// What passes between the shop and the features that come before it.
namespace ShopRequests {

// To the shop: close the list of breeds or decorations.
inline constexpr Notice<> HIDE_DETAIL_LIST{"ShopPetListPopupMediator/hide"};

// From the shop: this candy pack was tapped.
inline constexpr Notice<common::Id> ASK_BUY_CANDY{"Shop/askBuyCandy"};
// The items being bought don't fit into the inventory.
inline constexpr Notice<> INVENTORY_SHORTAGE{"Shop/inventoryShortage"};
// The planting mode has begun, and this field is to be planted at once.
inline constexpr Notice<common::Id> PLANT_ON_FIELD{"Shop/plantOnField"};

}

// Stores the category, then switches to its tab.
void openShopTab(Game& game, ShopStateProxy::Category category);

// Shows a warning whose "yes" leads to the houses in the shop; `beforeShop` closes what is in the way.
void offerHouseShop(Game& game, std::string warning, MessageBox::Kind kind,
                    std::function<void()> beforeShop = {});

}
