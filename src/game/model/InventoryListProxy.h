#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

inline std::pair<std::string, int> slotKey(const common::InventoryRecord& slot) {
    return {slot.invenType, slot.slotIndex};
}

// The slots in which the player's items ("item") and stored decorations ("deco") lie. Only as many as the
// player owns can be used; what lies in later ones is kept, out of reach.
class InventoryListProxy : public ListProxy<InventoryListProxy, common::InventoryRecord, slotKey> {
public:
    explicit InventoryListProxy(Game& game);

    std::vector<common::InventoryRecord> getInventoryList(std::string_view invenType) const;
    int getInventorySlotNum(std::string_view invenType) const; // those that the player owns
    // Whether so many more find room.
    bool checkInventorySlot(std::string_view invenType, const common::Id& typeId, int num) const;
    int getAvailableInventoryItemNum(std::string_view invenType, const common::Id& typeId) const;

private:
    int capacityOf(std::string_view invenType, const common::Id& typeId) const;
    std::vector<common::InventoryRecord> usableSlots(std::string_view invenType,
                                                     const common::Id& typeId) const;
};

}
