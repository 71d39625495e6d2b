#include "game/features/inventory/InventoryHandler.h"
#include "game/features/inventory/InventoryPagingHandler.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/inventory/OwnerFunctionalListProxy.h"
#include "game/features/inventory/TempInvenListProxy.h"

namespace game {

void startInventory(Game& game) {
    game.start<TempInvenListProxy>();
    game.start<OwnerFunctionalListProxy>();
    game.start<InventoryPagingHandler>();
    game.start<InventoryHandler>();
    game.start<InventoryPopupMediator>();
}

}
