#pragma once
#include "common/StaticData.h"
#include "common/records/Item.h"
#include "common/records/User.h"

// The slots in which items and decorations lie. A list of them is of one kind, in the order in which they
// came.
namespace common {

// How many the player owns.
int ownedSlots(const UserRecord& player, InvenType invenType);
// The first ones, for which there is room. What lies beyond is kept, but can't be reached.
std::vector<InventoryRecord> usableSlots(std::vector<InventoryRecord> slots, int owned);

// How many pieces of a type lie in one slot. 0: they need none.
int stackSize(InvenType invenType, const Id& typeId, const StaticData& data);
// Whether so many more fit.
bool haveRoomFor(const std::vector<InventoryRecord>& slots, int owned, const Id& typeId, int stackSize,
                 int num);

}
