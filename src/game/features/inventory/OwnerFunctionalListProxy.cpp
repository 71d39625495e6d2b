/*
 * Keeps a copy of those items in ItemListProxy that FunctionalTypeInfoListProxy knows, and counts
 * the timed ones down. A full update rebuilds the copy, a partial one overwrites single entries,
 * and the timer lowers counts in between. updatedSinceLoad_ decides whether a tick is passed on to
 * ItemListProxy as well.
 */
#include "game/features/inventory/OwnerFunctionalListProxy.h"

#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"

namespace game {

using common::FunctionalType;
using common::ItemRecord;

OwnerFunctionalListProxy::OwnerFunctionalListProxy(Game& game)
    : Module(game) {
    observe(ItemListProxy::UPDATE, [this] { update(); });
    observe(ItemListProxy::UPDATE_LIST, [this](const std::vector<Id>& types) { updateList(types); });
    observe(GameTimer::PROXY_TIMER, [this](int seconds) { OwnerFunctionalListTimerCallback(seconds); });
}

const ItemRecord* OwnerFunctionalListProxy::getFunctionalInfo(const Id& itemTypeId) const {
    const auto found = items_.find(itemTypeId);
    return found == items_.end() ? nullptr : &found->second;
}

OwnerFunctionalListProxy::Items OwnerFunctionalListProxy::getList() const {
    Items list;
    for (const auto& [type, item] : items_) list.push_back(item);
    return list;
}

void OwnerFunctionalListProxy::update() {
    items_.clear();
    // The copy has just been taken afresh from ItemListProxy, so ticks lower both again.
    updatedSinceLoad_.clear();
    for (const ItemRecord& item : use<ItemListProxy>().getList())
        if (use<FunctionalTypeInfoListProxy>().getFunctionalInfo(item.itemTypeId))
            items_[item.itemTypeId] = item;
    send(UPDATE);
}

void OwnerFunctionalListProxy::updateList(const std::vector<Id>& changedTypes) {
    Items changed;
    for (const Id& type : changedTypes) {
        const ItemRecord* item = use<ItemListProxy>().getItem(type);
        if (!item || !use<FunctionalTypeInfoListProxy>().getFunctionalInfo(type)) continue;
        // insert_or_assign() gives false for a type that was already here; from then on its ticks
        // stay in this copy. A type that is new here isn't marked, so its ticks reach
        // ItemListProxy too.
        if (!items_.insert_or_assign(type, *item).second) updatedSinceLoad_.insert(type);
        changed.push_back(*item);
    }
    if (!changed.empty()) send(UPDATE_LIST, changed);
}

void OwnerFunctionalListProxy::OwnerFunctionalListTimerCallback(int seconds) {
    for (auto& [id, item] : items_) {
        const auto* type = use<FunctionalTypeInfoListProxy>().getFunctionalInfo(id);
        if (!type ||
            (type->functionalType != FunctionalType::HONEY && type->functionalType != FunctionalType::HOT))
            continue;
        // The count stops at 0: with 3 left, a tick of 5 uses up 3.
        const int64_t used = std::min<int64_t>(seconds, item.num);
        item.num -= used;
        if (!updatedSinceLoad_.contains(id)) use<ItemListProxy>().setItemNum(id, -used);
    }
}

}
