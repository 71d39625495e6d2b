#include "game/features/inventory/InventoryHandler.h"
#include "game/features/inventory/InventoryPagingHandler.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/inventory/OwnerFunctionalListProxy.h"
#include "game/features/inventory/TempInvenListProxy.h"

namespace game {

void startInventory(Game& game) {
    game.start<TempInvenListProxy>();       // decorations set aside for lack of slots, for a time
    game.start<OwnerFunctionalListProxy>(); // traps and stickers
    game.start<InventoryPagingHandler>();   // the inventory screen: its slots and pages
    game.start<InventoryHandler>();         // the inventory's tabs, selling stacks, arranging, buying slots
    game.start<InventoryPopupMediator>();   // a single item: reading, selling, placing; "inventory full"
}

}
