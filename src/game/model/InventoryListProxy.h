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
    explicit InventoryListProxy(Game& game);

    std::vector<common::InventoryRecord> getInventoryList(std::string_view invenType) const;
    int getInventorySlotNum(std::string_view invenType) const; // those that the player owns
    // Whether this many more fit.
    bool checkInventorySlot(std::string_view invenType, const common::Id& typeId, int num) const;
    int getAvailableInventoryItemNum(std::string_view invenType, const common::Id& typeId) const;

private:
    int capacityOf(std::string_view invenType, const common::Id& typeId) const;
    std::vector<common::InventoryRecord> usableSlots(std::string_view invenType,
                                                     const common::Id& typeId) const;
};

}
