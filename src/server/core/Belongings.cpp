/*
 * Keeps a player's item counts and the slots that show them in step, and remembers what changed
 * for the answer. Counts pass through change and slots through saveSlot, which both store the new
 * state and note it, so other code here should not write to the storage directly. Decorations have
 * slots but no count. Refusals in the middle of a change rely on the whole request being undone.
 */
#include "server/core/Belongings.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "common/rules/Inventory.h"
#include "server/core/Call.h"

namespace server {

using namespace common;

std::int64_t Belongings::num(const Id& itemTypeId) const {
    const auto item = storage_.find<ItemRecord>(player_, itemTypeId);
    return item ? item->num : 0;
}

bool Belongings::hasRoomFor(InvenType invenType, const Id& typeId, int num) const {
    return haveRoomFor(slots(invenType), ownedSlots(invenType), typeId, stackSize(invenType, typeId, data_),
                       num);
}

void Belongings::add(const Id& itemTypeId, int num) {
    const EtcItemType* type = data_.itemTypeList.find(itemTypeId);
    // An unknown type or a number below 1 is ignored without a refusal.
    if (!type || num <= 0) return;
    change(itemTypeId, num);
    // A type without capacity is only counted and takes no slot.
    if (type->inventoryCapacity > 0) fillSlots(InvenType::ITEM, itemTypeId, type->inventoryCapacity, num);
}

void Belongings::addDeco(const Id& decoTypeId, int num) {
    // The capacity must be at least 1: with 0, fillSlots would open slot after slot without ever
    // placing anything.
    if (const DecoType* type = data_.decoTypeList.find(decoTypeId))
        fillSlots(InvenType::DECO, decoTypeId, std::max(type->inventoryCapacity, 1), num);
}

void Belongings::take(const Id& itemTypeId, int num) {
    if (this->num(itemTypeId) < num) {
        if (itemTypeId == ItemType::MONEY) throw Refusal{NOT_ENOUGH_MONEY};
        throw Refusal{itemTypeId == ItemType::CASH ? NOT_ENOUGH_CASH : NOT_ENOUGH_ITEM};
    }
    if (num <= 0) return;
    change(itemTypeId, -num);
    emptySlots(itemTypeId, num);
}

void Belongings::add(const std::vector<DropRow>& drops) {
    for (const DropRow& drop : drops) add(drop.itemId, drop.num);
}

void Belongings::pay(const std::vector<PriceRow>& price) {
    // Each part is taken at once, so a later part that is refused leaves the earlier ones taken
    // until the request is undone.
    for (const PriceRow& part : price) take(part.id, part.amount);
}

void Belongings::change(const Id& itemTypeId, int difference) {
    auto item = storage_.find<ItemRecord>(player_, itemTypeId).value_or(ItemRecord{itemTypeId});
    item.num += difference;
    // The stored record always has 0 here; the sum for this request is kept in changedItems_
    // alone. Adding 5 and then taking 2 leaves lastAddedNum at 3 there.
    item.lastAddedNum = 0;
    storage_.save(player_, item);

    auto changed = std::ranges::find(changedItems_, itemTypeId, &ItemRecord::itemTypeId);
    if (changed == changedItems_.end()) changed = changedItems_.insert(changed, item);
    changed->num = item.num;
    changed->lastAddedNum += difference;
}

std::vector<InventoryRecord> Belongings::slots(InvenType invenType) const {
    auto slots = storage_.all<InventoryRecord>(player_);
    std::erase_if(slots, [&](const auto& slot) { return slot.invenType != invenType; });
    // fillSlots and emptySlots need this order to find the last slot.
    std::ranges::sort(slots, {}, &InventoryRecord::slotIndex);
    return slots;
}

int Belongings::ownedSlots(InvenType invenType) const {
    return common::ownedSlots(storage_.find<UserRecord>(player_).value_or(UserRecord{}), invenType);
}

std::vector<InventoryRecord> Belongings::usableSlots(InvenType invenType) const {
    return common::usableSlots(slots(invenType), ownedSlots(invenType));
}

std::optional<InventoryRecord> Belongings::findSlot(InvenType invenType, int slotIndex) const {
    return storage_.find<InventoryRecord>(player_, Shelf<InventoryRecord>::key({invenType, slotIndex, {}}));
}

void Belongings::takeFromSlot(InventoryRecord slot, int num) {
    if (num < 1 || num > slot.num) throw Refusal{NOT_ENOUGH_ITEM};
    // Uses change and not take, which would empty the last slots of this type instead of the
    // chosen one.
    if (slot.invenType == InvenType::ITEM) change(slot.itemTypeId, -num);
    slot.num -= num;
    saveSlot(slot);
}

void Belongings::mergeSlots(InvenType invenType) {
    auto held = slots(invenType);
    std::ranges::stable_sort(held, {}, &InventoryRecord::itemTypeId); // crops, wool, crafts
    std::vector<InventoryRecord> packed;
    for (InventoryRecord slot : held) {
        // Notes the old slot as removed first. The packed stacks are saved after all of these, so
        // an index that is used again ends as filled.
        saveSlot({invenType, slot.slotIndex, slot.itemTypeId, 0});
        for (InventoryRecord& stack : packed) {
            if (stack.itemTypeId != slot.itemTypeId) continue;
            const int moved =
                std::clamp(stackSize(invenType, stack.itemTypeId, data_) - stack.num, 0, slot.num);
            stack.num += moved;
            slot.num -= moved;
        }
        // Slots count from 1 without gaps. With a capacity of 10, stacks of 7 and 6 become 10 in
        // slot 1 and 3 in slot 2.
        slot.slotIndex = static_cast<int>(packed.size()) + 1;
        if (slot.num > 0) packed.push_back(slot);
    }
    for (const InventoryRecord& stack : packed) saveSlot(stack);
}

void Belongings::saveSlot(const InventoryRecord& slot) {
    if (slot.num > 0)
        storage_.save(player_, slot);
    else
        storage_.remove(player_, slot);
    // Keeps only the last state of each slot, so one that is filled and then emptied is told as
    // removed.
    changedSlots_.insert_or_assign({slot.invenType, slot.slotIndex}, slot);
}

void Belongings::fillSlots(InvenType invenType, const Id& typeId, int capacity, int num) {
    // Puts as much as fits into one slot and lowers the outer `num` by it.
    const auto put = [&](InventoryRecord slot) {
        const int added = std::min(num, capacity - slot.num);
        if (added <= 0) return;
        slot.num += added;
        num -= added;
        saveSlot(slot);
    };
    const auto held = slots(invenType);
    for (const auto& slot : held)
        if (slot.itemTypeId == typeId) put(slot);
    // New stacks go after the last filled slot, not into gaps. With a capacity of 10 and 7 in slot
    // 1, adding 15 puts 3 there, 10 in slot 2 and 2 in slot 3.
    int last = held.empty() ? 0 : held.back().slotIndex;
    while (num > 0) put({invenType, ++last, typeId, 0});
}

void Belongings::emptySlots(const Id& itemTypeId, int num) {
    auto held = slots(InvenType::ITEM);
    // Starting from the end uses up the surplus past the player's own slots first.
    std::ranges::reverse(held);
    for (auto& slot : held) {
        if (slot.itemTypeId != itemTypeId || num <= 0) continue;
        const int taken = std::min(num, slot.num);
        slot.num -= taken;
        num -= taken;
        saveSlot(slot);
    }
}

void Belongings::addChangesTo(AnswerBuilder& answer) const {
    for (const auto& item : changedItems_) answer.add("updatedItems", item);
    for (const auto& entry : changedSlots_)
        answer.add(entry.second.num > 0 ? "updatedInventories" : "removedInventories", entry.second);
}

}
