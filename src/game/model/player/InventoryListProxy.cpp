/*
 * Answers what the player's inventory holds and what still fits, from slot records keyed by
 * inventory type and slot index that follow the server's answers. Queries by type first copy out
 * the records of that type. Room and available amounts also depend on how many slots the player
 * owns, so a stored record alone doesn't mean that its contents can be used.
 */
#include "game/model/player/InventoryListProxy.h"

#include "common/Saturate.h"
#include "common/rules/Inventory.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

using common::Id;
using common::InventoryRecord;
using common::InvenType;

InventoryListProxy::InventoryListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedInventories");
    removeListFrom("removedInventories");
    updateListFrom("updatedInventories");
}

const InventoryRecord* InventoryListProxy::getInventory(InvenType invenType, int slotIndex) const {
    return find({invenType, slotIndex});
}

std::vector<InventoryRecord> InventoryListProxy::getInventoryList(InvenType invenType) const {
    std::vector<InventoryRecord> slots;
    std::copy_if(getList().begin(), getList().end(), std::back_inserter(slots),
                 [&](const InventoryRecord& slot) { return slot.invenType == invenType; });
    return slots;
}

// Counts records, including those in slots the player doesn't own, so the result can exceed
// getInventorySlotNum().
int InventoryListProxy::getUsingInventorySlotNum(InvenType invenType) const {
    return static_cast<int>(getInventoryList(invenType).size());
}

int InventoryListProxy::getInventorySlotNum(InvenType invenType) const {
    return ownedSlots(*use<OwnerInfoProxy>().operator->(), invenType);
}

bool InventoryListProxy::checkInventorySlot(InvenType invenType, const Id& typeId, int num) const {
    return haveRoomFor(getInventoryList(invenType), getInventorySlotNum(invenType), typeId,
                       stackSize(invenType, typeId, use<EnvironmentData>()), num);
}

int InventoryListProxy::getAvailableInventoryItemNum(InvenType invenType, const Id& typeId) const {
    // Stacks of 20 and 5 in usable slots and 7 in a later one give 25. The sum saturates, so large
    // stacks can't overflow the int.
    int num = 0;
    for (const InventoryRecord& slot :
         usableSlots(getInventoryList(invenType), getInventorySlotNum(invenType)))
        if (slot.itemTypeId == typeId) num = common::saturatedSum(num, slot.num);
    return num;
}

}
