#pragma once
#include "common/StaticData.h"
#include "common/records/Item.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "server/core/Answer.h"
#include "server/core/Storage.h"

namespace server {

template <> struct Shelf<common::ItemRecord> {
    static constexpr std::string_view KIND = "item";
    static Id key(const common::ItemRecord& item) { return item.itemTypeId; }
};

template <> struct Shelf<common::InventoryRecord> {
    static constexpr std::string_view KIND = "inventory";
    static Id key(const common::InventoryRecord& slot) {
        return nameOf(slot.invenType) + std::to_string(slot.slotIndex);
    }
};

template <> struct Shelf<common::TempInventoryRecord> {
    static constexpr std::string_view KIND = "tempInventory";
    static Id key(const common::TempInventoryRecord& entry) { return entry.itemTypeId; }
    static ChangeLists lists(const common::TempInventoryRecord&) {
        return {"updatedTempInvens", "removedTempInvens"};
    }
};

// A player's item counts and inventory slots, with the changes that one request makes to them.
class Belongings {
public:
    Belongings(Storage& storage, const common::StaticData& data)
        : storage_(storage)
        , data_(data) {}

    void open(const Id& player) { player_ = player; }

    std::int64_t num(const Id& itemTypeId) const;
    // Whether so many more items, or stored decorations, fit into the player's slots.
    bool hasRoomFor(common::InvenType invenType, const Id& typeId, int num) const;
    // Never fails for lack of room: a surplus gets slots past those that the player owns.
    void add(const Id& itemTypeId, int num);
    void addDeco(const Id& decoTypeId, int num);
    // Refuses with NOT_ENOUGH_MONEY, NOT_ENOUGH_CASH or NOT_ENOUGH_ITEM.
    void take(const Id& itemTypeId, int num);

    void add(const std::vector<common::DropRow>& drops);
    void pay(const std::vector<common::PriceRow>& price);

    // The filled slots, ordered by index.
    std::vector<common::InventoryRecord> slots(common::InvenType invenType) const;
    // The first of them, as many as the player owns. Goods beyond these are kept, but quests don't count
    // them, and decorations among them can't be placed.
    std::vector<common::InventoryRecord> usableSlots(common::InvenType invenType) const;
    std::optional<common::InventoryRecord> findSlot(common::InvenType invenType, int slotIndex) const;
    // Refuses with NOT_ENOUGH_ITEM when the slot holds fewer.
    void takeFromSlot(common::InventoryRecord slot, int num);
    // Packs the stacks of each type into as few slots as they need, closes the gaps and sorts them by type.
    void mergeSlots(common::InvenType invenType);

    const std::vector<common::ItemRecord>& changedItems() const { return changedItems_; }
    void addChangesTo(AnswerBuilder& answer) const;

private:
    void change(const Id& itemTypeId, int difference);
    void fillSlots(common::InvenType invenType, const Id& typeId, int capacity, int num);
    void emptySlots(const Id& itemTypeId, int num);
    int ownedSlots(common::InvenType invenType) const;
    void saveSlot(const common::InventoryRecord& slot);

    Storage& storage_;
    const common::StaticData& data_;
    Id player_;
    std::vector<common::ItemRecord> changedItems_;
    // A slot with `num` 0 is listed as removed.
    std::map<std::pair<common::InvenType, int>, common::InventoryRecord> changedSlots_;
};

}
