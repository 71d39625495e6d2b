#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

inline std::pair<std::string, int> slotKey(const common::InventoryRecord& slot) {
    return {slot.invenType, slot.slotIndex};
}

// The inventory slots for items ("item") and stored decorations ("deco"). Only the slots that the player owns
// are usable; the contents of later ones are kept but inaccessible.
class InventoryListProxy : public ListProxy<InventoryListProxy, common::InventoryRecord, slotKey> {
public:
    static constexpr ListNotices NOTICES{"InventoryListProxyUpdate", "InventoryListProxyUpdateList",
                                         "InventoryListProxyRemoveList"};

    explicit InventoryListProxy(Game& game);

    void updateInventoryList(const std::vector<common::InventoryRecord>& changed) { updateList(changed); }

    const common::InventoryRecord* getInventory(std::string_view invenType, int slotIndex) const;
    std::vector<common::InventoryRecord> getInventoryList(std::string_view invenType) const; // as they came
    int getUsingInventorySlotNum(std::string_view invenType) const;
    int getInventorySlotNum(std::string_view invenType) const; // those that the player owns
    // Whether this many more fit.
    bool checkInventorySlot(std::string_view invenType, const common::Id& typeId, int num) const;
    int getAvailableInventoryItemNum(std::string_view invenType, const common::Id& typeId) const;

private:
    int capacityOf(std::string_view invenType, const common::Id& typeId) const;
    std::vector<common::InventoryRecord> usableSlots(std::string_view invenType,
                                                     const common::Id& typeId) const;
};

// Which tab of the inventory window is shown, or was shown last.
class InventoryStateProxy : public Module {
public:
    using Module::Module;

    // The tabs. The first two are also the `invenType` of their slots.
    static constexpr std::string_view decoInven = "deco", itemInven = "item";
    static constexpr std::string_view functionalInven = "functional", tempInven = "tempInven";

    void setInventoryCategory(std::string_view tab) { tab_ = tab; }
    const std::string& getInventoryCategory() const { return tab_; }

    int slotBeingPlaced = -1; // the index of the slot from which a decoration was last taken to be placed

private:
    std::string tab_{decoInven};
};

}
