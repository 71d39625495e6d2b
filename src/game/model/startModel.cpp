/*
 * Starts the modules for the player, the farm on screen, items and inventory, one after the other,
 * on the given game.
 */
#include "game/model/startModel.h"

#include "game/model/FarmOnScreen.h"
#include "game/model/InventoryListProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"

namespace game {

void startModel(Game& game) {
    game.start<OwnerInfoProxy>();
    game.start<OwnerFarmInfoProxy>();
    game.start<CurrentUserInfoProxy>();
    game.start<CurrentFarmInfoProxy>();
    game.start<ItemListProxy>();
    game.start<InventoryListProxy>();
}

}
