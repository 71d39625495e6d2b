#pragma once
#include "common/records/Item.h"
#include "common/records/types/Rows.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SlotThumbnail.h"

#include <span>

namespace game {

// What tells the four tabs of the inventory apart.
struct InventoryTab {
    common::InvenType type;
    InputModeProxy::Mode mode;
    const char* button;
    Thumbnail holds;                     // DECO or ITEM
    bool hasSlots;                       // it has room for a number of stacks, which the player can raise
    const char *slotState, *lockedState; // of InventorySlotUI

    bool holdsDecos() const { return holds == Thumbnail::DECO; }
};

std::span<const InventoryTab> inventoryTabs();
const InventoryTab* findInventoryTab(common::InvenType type); // null if the type has no tab

// What the inventory shows of a decoration type or an item type.
struct StackType {
    std::string name, description;
    int inventoryCapacity = 0;
    std::vector<common::PriceRow> sellPrice;
    std::optional<common::SellCheck> sellCheck;
};

// One record of a tab.
struct Stack {
    common::Id key; // its slot index; its type on the tabs without slots
    common::Id itemTypeId;
    int num = 0;
};

std::vector<Stack> stacksOf(Game& game, const InventoryTab& tab); // in the order shown
std::optional<Stack> findStack(Game& game, const InventoryTab& tab, const common::Id& key);
// Blank for a type that the game data lack.
StackType stackTypeOf(Game& game, const InventoryTab& tab, const common::Id& itemTypeId);

}
