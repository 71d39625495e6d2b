#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

inline std::pair<common::InvenType, int> slotKey(const common::InventoryRecord& slot) {
    return {slot.invenType, slot.slotIndex};
}

// The inventory slots for items and for stored decorations. Only the slots that the player owns are usable;
// the contents of later ones are kept (common/rules/Inventory.h).
class InventoryListProxy : public ListProxy<InventoryListProxy, common::InventoryRecord, slotKey> {
public:
    static constexpr ListNotices NOTICES{"InventoryListProxyUpdate", "InventoryListProxyUpdateList",
                                         "InventoryListProxyRemoveList"};

    explicit InventoryListProxy(Game& game);

    void updateInventoryList(const std::vector<common::InventoryRecord>& changed) { updateList(changed); }

    const common::InventoryRecord* getInventory(common::InvenType invenType, int slotIndex) const;
    // In order of arrival, not of the slots.
    std::vector<common::InventoryRecord> getInventoryList(common::InvenType invenType) const;
    int getUsingInventorySlotNum(common::InvenType invenType) const;
    int getInventorySlotNum(common::InvenType invenType) const; // those that the player owns
    // Whether this many more fit.
    bool checkInventorySlot(common::InvenType invenType, const common::Id& typeId, int num) const;
    int getAvailableInventoryItemNum(common::InvenType invenType, const common::Id& typeId) const;
};

// Which tab of the inventory window is shown, or was shown last.
class InventoryStateProxy : public Module {
public:
    using Module::Module;

    using Tab = common::InvenType;
    static constexpr Tab decoInven = Tab::DECO, itemInven = Tab::ITEM, functionalInven = Tab::FUNCTIONAL,
                         tempInven = Tab::TEMP_INVEN;

    void setInventoryCategory(Tab tab) { tab_ = tab; }
    Tab getInventoryCategory() const { return tab_; }

    int slotBeingPlaced = -1; // the index of the slot from which a decoration was last taken to be placed

private:
    Tab tab_ = decoInven;
};

}
