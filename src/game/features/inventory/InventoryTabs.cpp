/*
 * Holds the table of inventory tabs and turns the differently stored contents of each into one
 * common form, Stack and StackType. Callers find a tab by its type, list its stacks and then look
 * up the type behind a stack, without knowing which proxy the data came from. Stacks are copies
 * made on each call, so they do not follow later changes.
 */
#include "game/features/inventory/InventoryTabs.h"

#include "common/Saturate.h"
#include "game/features/inventory/OwnerFunctionalListProxy.h"
#include "game/features/inventory/TempInvenListProxy.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemTypeInfo.h"

namespace game {

namespace {

using enum InputModeProxy::Mode;
using State = InventoryStateProxy;

// Static, so pointers and references to a row stay valid for the whole run and can be kept between
// openings. Each type appears once, which lets findInventoryTab stop at the first match.
constexpr InventoryTab TABS[] = {
    {State::decoInven, INVENTORY_DECO_WINDOW, "inven_deco_btn", Thumbnail::DECO, true, "InventorySlotDeco",
     "InventorySlotLockedDeco"},
    {State::itemInven, INVENTORY_ITEM_WINDOW, "inven_item_btn", Thumbnail::ITEM, true, "InventorySlotItem",
     "InventorySlotLockedItem"},
    {State::functionalInven, INVENTORY_FUNCTIONAL_WINDOW, "inven_functional_btn", Thumbnail::ITEM, false,
     "InventorySlotFunctional", "InventorySlotLockedItem"},
    {State::tempInven, INVENTORY_TEMPINVEN_WINDOW, "tempInven_btn", Thumbnail::DECO, false,
     "InventorySlotDeco", "InventorySlotLockedDeco"},
};

template <class Type> StackType asStackType(const Type* type) {
    // A blank type has no sell price and a capacity of 0.
    if (!type) return {};
    return {type->name, type->description, type->inventoryCapacity, type->sellPrice, type->sellCheck};
}

}

std::span<const InventoryTab> inventoryTabs() { return TABS; }

const InventoryTab* findInventoryTab(common::InvenType type) {
    const auto* tab = std::ranges::find(TABS, type, &InventoryTab::type);
    return tab == std::end(TABS) ? nullptr : tab;
}

std::vector<Stack> stacksOf(Game& game, const InventoryTab& tab) {
    std::vector<Stack> stacks;
    if (tab.hasSlots) {
        for (const auto& slot : game.use<InventoryListProxy>().getInventoryList(tab.type))
            stacks.push_back({slot.slotIndex, slot.itemTypeId, slot.num});
    } else if (tab.type == State::tempInven) {
        // With no slot index to use, the type serves as the key as well.
        for (const auto& entry : game.use<TempInvenListProxy>().getInfoList())
            stacks.push_back({entry.itemTypeId, entry.itemTypeId, entry.num});
    } else {
        // Counts are narrowed to the int of Stack through saturate, not by a plain cast.
        for (const auto& item : game.use<OwnerFunctionalListProxy>().getList())
            stacks.push_back(
                {item.itemTypeId, item.itemTypeId, common::saturate(static_cast<double>(item.num))});
    }
    return stacks;
}

std::optional<Stack> findStack(Game& game, const InventoryTab& tab, const Id& key) {
    const std::vector<Stack> stacks = stacksOf(game, tab);
    const auto found = std::ranges::find(stacks, key, &Stack::key);
    // Returns a copy, since the list searched is local to this call.
    return found == stacks.end() ? std::nullopt : std::optional(*found);
}

StackType stackTypeOf(Game& game, const InventoryTab& tab, const Id& itemTypeId) {
    // Decorations and items have separate type lists, so the tab decides where the id is looked
    // up.
    if (tab.holdsDecos()) return asStackType(game.use<DecoTypeInfoProxy>().getDecoTypeInfo(itemTypeId));
    return asStackType(game.use<ItemTypeListProxy>().getEtcItemInfo(itemTypeId));
}

}
