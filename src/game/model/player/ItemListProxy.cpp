/*
 * Keeps the real item counts and, for four currencies, a second counter for the screen. Server
 * changes go through take() and updateItemList(), which move both by the same difference but,
 * bills excepted, take a fresh gain off the shown counter when there is a map object for it to fly
 * from. land() later adds that share back. A gain held back therefore needs its landing, or the
 * shown counter lags until the next update().
 */
#include "game/model/player/ItemListProxy.h"

#include "common/records/types/Item.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/InventoryListProxy.h"

namespace game {

using common::Id;
using common::ItemRecord;
namespace ItemType = common::ItemType;

namespace {

constexpr int FIRST_CLASS_EXP = 1000; // plus a pet class's id: the item that counts its experience

}

ItemListProxy::ItemListProxy(Game& game)
    : ListProxy(game)
    , shown_{{ItemType::MONEY, 0}, {ItemType::CASH, 0}, {ItemType::EXP, 0}, {ItemType::BILL, 0}} {
    on(DispatchResponseCmd::LOGIN, "updatedItems", [this](const auto& all) { update(all); });
    on(DispatchResponseCmd::CHANGES, "updatedItems", [this](const auto& changed) { take(changed); });
    removeListFrom("removedItems");
}

void ItemListProxy::update(const Items& all) {
    updateList(all, false);
    // Set before the notice goes out, so that listeners read shown counters that agree with the
    // real counts.
    for (auto& [type, shown] : shown_) shown = getItemNum(type);
    send(UPDATE);
}

void ItemListProxy::updateItemList(const Items& changed, bool showAtOnce) {
    std::vector<Id> types;
    for (const ItemRecord& item : changed) {
        const Id& type = types.emplace_back(item.itemTypeId);
        // Read ahead of updateList, which may overwrite the count.
        const int64_t before = getItemNum(type);
        updateList({item}, false);
        const auto shown = shown_.find(type);
        if (shown == shown_.end()) continue;
        // When 100 gold becomes 150 with lastAddedNum 50, the shown counter goes to 150 and then
        // back to 100, until land() brings the 50. Spending has no gain to hold back and shows at
        // once.
        shown->second += getItemNum(type) - before;
        if (!showAtOnce && item.lastAddedNum > 0 && type != ItemType::BILL)
            shown->second -= item.lastAddedNum;
    }
    notify(types);
}

void ItemListProxy::take(const Items& changed) {
    const engine::NodePtr from = use<DispatchResponseCmd>().itemGenerateNode().lock();
    // Without a source object nothing flies, so nothing is held back. The shown counters must be
    // lowered before ITEM_GET goes out, or an early landing would be cut off at the real count.
    updateItemList(changed, !from);
    if (!from) return;
    Items won = changed;
    std::erase_if(won, [](const ItemRecord& item) { return item.lastAddedNum <= 0; });
    send(ITEM_GET, won, from);
}

// The count is old, but what was gained still flies to its counter.
std::optional<ItemRecord> ItemListProxy::salvage(const ItemRecord& outdated) const {
    const ItemRecord* held = find(outdated.itemTypeId);
    if (!held || outdated.lastAddedNum <= 0) return std::nullopt;
    // If 200 are held and an older record says 150 with a gain of 50, the result keeps 200 and
    // takes over only the 50.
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
    // Items that are unknown, functional or without an inventory capacity aren't counted by slot,
    // so the plain count holds.
    if (!type || type->inventoryCapacity <= 0 || type->isFunctional) return getItemNum(itemTypeId);
    return use<InventoryListProxy>().getAvailableInventoryItemNum(common::InvenType::ITEM, itemTypeId);
}

bool ItemListProxy::isHaveItemCount(const Id& itemTypeId, int64_t num) const {
    // An item without a record fails even for a num of 0.
    const ItemRecord* item = find(itemTypeId);
    return item && num <= item->num;
}

ItemListProxy::Items ItemListProxy::eatableItem() const {
    std::vector<ItemRecord> food;
    for (const ItemRecord& item : getList()) {
        const common::EtcItemType* type = use<EnvironmentData>().itemTypeList.find(item.itemTypeId);
        if (item.num > 0 && type && type->nutritive > 0) food.push_back(item);
    }
    return food;
}

int64_t ItemListProxy::getPetClassExpByClassId(const Id& classId) const {
    // Class 7, for example, has its experience in item 1007.
    return getItemNum(FIRST_CLASS_EXP + classId.number());
}

void ItemListProxy::setItemNum(const Id& itemTypeId, int64_t delta) {
    const auto item = std::ranges::find(records(), itemTypeId, &ItemRecord::itemTypeId);
    // An item without a record is left alone; none is created.
    if (item != records().end()) item->num += delta;
}

int64_t ItemListProxy::getShowNum(const Id& itemTypeId) const {
    // From 0, a held-back gain of 50 and then spending 20 leave the shown counter at -20 and the
    // real count at 30. The screen gets 0, and the landing of 50 brings both to 30.
    const auto shown = shown_.find(itemTypeId);
    if (shown == shown_.end()) return getItemNum(itemTypeId);
    return std::max<int64_t>(shown->second, 0); // a gain may be spent before it lands
}

void ItemListProxy::addShowNum(const Id& itemTypeId, int64_t amount) {
    const auto shown = shown_.find(itemTypeId);
    if (shown != shown_.end()) shown->second = std::min(shown->second + amount, getItemNum(itemTypeId));
}

void ItemListProxy::land(const Id& itemTypeId, int64_t amount) {
    addShowNum(itemTypeId, amount);
    // Sent even when the item has no shown counter.
    send(UPDATE_SHOW_VALUE);
}

}
