#include "game/model/player/InventoryListProxy.h"

#include "common/Saturate.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"

#include <numeric>

namespace game {

using common::Id;
using common::InventoryRecord;
using common::InvenType;

namespace {

bool isSlotInventory(InvenType invenType) {
    return invenType == InvenType::ITEM || invenType == InvenType::DECO;
}

int sum(const std::vector<InventoryRecord>& slots) {
    return std::accumulate(slots.begin(), slots.end(), 0, [](int num, const InventoryRecord& slot) {
        return common::saturatedSum(num, slot.num);
    });
}

}

InventoryListProxy::InventoryListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedInventories");
    removeListFrom("removedInventories");
    updateListFrom("updatedInventories");
}

const InventoryRecord* InventoryListProxy::getInventory(InvenType invenType, int slotIndex) const {
    return isSlotInventory(invenType) ? find({invenType, slotIndex}) : nullptr;
}

std::vector<InventoryRecord> InventoryListProxy::getInventoryList(InvenType invenType) const {
    if (!isSlotInventory(invenType)) return {};
    std::vector<InventoryRecord> slots;
    std::copy_if(getList().begin(), getList().end(), std::back_inserter(slots),
                 [&](const InventoryRecord& slot) { return slot.invenType == invenType; });
    return slots;
}

int InventoryListProxy::getUsingInventorySlotNum(InvenType invenType) const {
    return static_cast<int>(getInventoryList(invenType).size());
}

int InventoryListProxy::getInventorySlotNum(InvenType invenType) const {
    if (!isSlotInventory(invenType)) return 0;
    const auto& owner = use<OwnerInfoProxy>();
    return std::max(invenType == InvenType::ITEM ? owner->itemInventorySlotNum : owner->decoInventorySlotNum,
                    0);
}

int InventoryListProxy::capacityOf(InvenType invenType, const Id& typeId) const {
    const auto& data = use<EnvironmentData>();
    if (invenType == InvenType::ITEM) {
        const common::EtcItemType* type = data.itemTypeList.find(typeId);
        return type ? type->inventoryCapacity : 0;
    }
    const common::DecoType* type = data.decoTypeList.find(typeId);
    return type ? type->inventoryCapacity : 0;
}

std::vector<InventoryRecord> InventoryListProxy::usableSlots(InvenType invenType, const Id& typeId) const {
    std::vector<InventoryRecord> slots = getInventoryList(invenType);
    slots.resize(std::min<std::size_t>(slots.size(), getInventorySlotNum(invenType)));
    std::erase_if(slots, [&](const InventoryRecord& slot) { return slot.itemTypeId != typeId; });
    return slots;
}

bool InventoryListProxy::checkInventorySlot(InvenType invenType, const Id& typeId, int num) const {
    const int capacity = capacityOf(invenType, typeId);
    if (capacity <= 0) return true;
    const auto ofType = usableSlots(invenType, typeId);
    const int free = std::max(getInventorySlotNum(invenType) - getUsingInventorySlotNum(invenType), 0);
    const int64_t room = (free + std::ssize(ofType)) * capacity;
    return int64_t{sum(ofType)} + num <= room;
}

int InventoryListProxy::getAvailableInventoryItemNum(InvenType invenType, const Id& typeId) const {
    return sum(usableSlots(invenType, typeId));
}

}
