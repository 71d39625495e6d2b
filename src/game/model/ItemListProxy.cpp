/*
 * Keeps the item counts and, beside them, how much of each displayed count is still on its way to
 * the HUD. An answer's changes pass through take, which books the gains in flying_ before it
 * stores the new counts; getShowNum subtracts them, and land takes them off again as icons arrive.
 * A login drops all that is in flight.
 */
#include "game/model/ItemListProxy.h"

#include "game/model/EnvironmentData.h"
#include "game/model/InventoryListProxy.h"

namespace game {

using common::Id;
using common::ItemRecord;
namespace ItemType = common::ItemType;

ItemListProxy::ItemListProxy(Game& game)
    : ListProxy(game) {
    on(DispatchResponseCmd::LOGIN, "updatedItems", [this](const auto& all) {
        flying_.clear();
        update(all);
    });
    on(DispatchResponseCmd::CHANGES, "updatedItems", [this](const auto& changed) { take(changed); });
    removeListFrom("removedItems");
}

void ItemListProxy::take(const std::vector<ItemRecord>& changed) {
    const engine::NodePtr from = use<DispatchResponseCmd>().itemGenerateNode().lock();
    // Without a map object to fly from, no icon would ever call land, so nothing is booked and the
    // gain shows at once.
    if (!from) return updateList(changed);
    std::vector<ItemRecord> won;
    for (const ItemRecord& item : changed) {
        if (item.lastAddedNum <= 0) continue;
        won.push_back(item);
        const Id& type = item.itemTypeId;
        // Only these three are held back from the displayed count; other gains are just passed on
        // in ITEM_GET.
        if (type == ItemType::MONEY || type == ItemType::CASH || type == ItemType::EXP)
            flying_[type] += item.lastAddedNum;
    }
    // Comes after the booking: listeners to this update would otherwise see the gain too early.
    // With 100 held and 20 won, the count becomes 120 but shows as 100 until land(20).
    updateList(changed);
    send(ITEM_GET, won, from);
}

// The count is old, but what was gained still flies to its counter.
std::optional<ItemRecord> ItemListProxy::salvage(const ItemRecord& outdated) const {
    // If the newer count is 130 and the late answer says 120 with 20 added, the result is 130 with
    // 20 added: the count stays and the icons still fly.
    const ItemRecord* held = find(outdated.itemTypeId);
    if (!held || outdated.lastAddedNum <= 0) return std::nullopt;
    ItemRecord item = *held;
    item.lastAddedNum = outdated.lastAddedNum;
    return item;
}

int64_t ItemListProxy::getItemNum(const Id& itemTypeId) const {
    const ItemRecord* item = find(itemTypeId);
    return item ? item->num : 0;
}

int64_t ItemListProxy::getAvailableItemNum(const Id& itemTypeId) const {
    const common::EtcItemType* type = use<EnvironmentData>().itemTypeList.find(itemTypeId);
    // Such items aren't counted by slots, so the whole count is available; the same goes for an
    // unknown type.
    if (!type || type->inventoryCapacity <= 0 || type->isFunctional) return getItemNum(itemTypeId);
    return use<InventoryListProxy>().getAvailableInventoryItemNum("item", itemTypeId);
}

std::vector<ItemRecord> ItemListProxy::eatableItem() const {
    std::vector<ItemRecord> food;
    for (const ItemRecord& item : getList()) {
        const common::EtcItemType* type = use<EnvironmentData>().itemTypeList.find(item.itemTypeId);
        if (item.num > 0 && type && type->nutritive > 0) food.push_back(item);
    }
    return food;
}

int64_t ItemListProxy::getShowNum(const Id& itemTypeId) const {
    const auto flying = flying_.find(itemTypeId);
    const int64_t landed = getItemNum(itemTypeId) - (flying == flying_.end() ? 0 : flying->second);
    return std::max<int64_t>(landed, 0); // some may be spent before they land
}

void ItemListProxy::land(const Id& itemTypeId, int64_t num) {
    int64_t& flying = flying_[itemTypeId];
    // Stopping at 0 keeps the displayed count from exceeding the real one when icons land after a
    // login has cleared flying_.
    flying = std::max<int64_t>(flying - num, 0);
    send(UPDATE_SHOW_VALUE);
}

}
