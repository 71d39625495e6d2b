#pragma once
#include "common/records/types/Rows.h"
#include "game/features/inventory/InventoryTabs.h"

#include <map>

namespace game {

// The stacks that the player has ticked to sell them together, by their `Stack::key`.
class selectSellItemInfoProxy : public Module {
public:
    using Module::Module;

    void setSelectMode(bool on); // switching it off empties the selection
    bool getSelectMode() const { return selectMode_; }

    void setSellInfoList(const common::Id& key, const common::Id& itemTypeId); // ticks or unticks it
    bool isCheckInvenSlot(const common::Id& key) const { return selection_.contains(key); }
    void resetSellInfoList() { selection_.clear(); }
    void forgetGoneStacks(const InventoryTab& tab); // another item may lie in the slot by now

    std::vector<common::Id> getSelectSlotList() const;
    // What the whole stacks bring, a row for each currency. Stacks that are gone add nothing.
    std::vector<common::PriceRow> getTotalSelectSellPrice(const InventoryTab& tab) const;

private:
    bool selectMode_ = false;
    std::map<common::Id, common::Id> selection_; // the item types of the ticked stacks, by key
};

}
