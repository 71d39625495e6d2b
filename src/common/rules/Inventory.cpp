/*
 * Tells which slots count for a player and whether more goods fit into them. The results of
 * ownedSlots and stackSize are meant as input for haveRoomFor.
 */
#include "common/rules/Inventory.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"

namespace common {

int ownedSlots(const UserRecord& player, InvenType invenType) {
    switch (invenType) {
    case InvenType::ITEM: return std::max(player.itemInventorySlotNum, 0);
    case InvenType::DECO: return std::max(player.decoInventorySlotNum, 0);
    default: return 0;
    }
}

std::vector<InventoryRecord> usableSlots(std::vector<InventoryRecord> slots, int owned) {
    // `owned` must not be negative, as ownedSlots ensures: the cast would make it huge and keep
    // every slot.
    slots.resize(std::min(slots.size(), static_cast<std::size_t>(owned)));
    return slots;
}

int stackSize(InvenType invenType, const Id& typeId, const StaticData& data) {
    const auto of = [](const auto* type) { return type ? type->inventoryCapacity : 0; };
    return invenType == InvenType::ITEM ? of(data.itemTypeList.find(typeId))
                                        : of(data.decoTypeList.find(typeId));
}

bool haveRoomFor(const std::vector<InventoryRecord>& slots, int owned, const Id& typeId, int stackSize,
                 int num) {
    std::int64_t room = std::int64_t{owned} * stackSize;
    // A slot with another type costs a whole stack. Three slots of 10, one holding 4 of this type
    // and one another type, leave 30 - 4 - 10 = 16.
    for (const InventoryRecord& slot : usableSlots(slots, owned))
        room -= slot.itemTypeId == typeId ? slot.num : stackSize;
    return stackSize <= 0 || num <= room;
}

}
