#pragma once
#include "common/StaticData.h"
#include "common/records/Item.h"
#include "common/records/User.h"

// The slots in which items and decorations lie. A list of slots holds either items or decorations: the
// server's in the order of their indexes, the game's in the order of arrival.
namespace common {

// How many slots of this kind the player owns.
int ownedSlots(const UserRecord& player, InvenType invenType);
// The first slots, as many as the player owns. Goods beyond them are kept, but can only be fed to sheep or
// spent on mixing breeds.
std::vector<InventoryRecord> usableSlots(std::vector<InventoryRecord> slots, int owned);

// How many pieces of a type lie in one slot; 0 for a type that needs no slot.
int stackSize(InvenType invenType, const Id& typeId, const StaticData& data);
// Whether so many more pieces fit into the slots.
bool haveRoomFor(const std::vector<InventoryRecord>& slots, int owned, const Id& typeId, int stackSize,
                 int num);

}
