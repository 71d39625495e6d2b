/*
 * Reads item types from the shared game data. The combination, craft and functional proxies use
 * the same table and differ in the flag they look at: a lookup by id passes through `onlyIf`, a
 * list filters by that flag and then sorts. `getCraftOrder` searches the list from `getInfoList`,
 * so its places shift when a recipe with a lower id joins the data.
 */
#include "game/model/player/ItemTypeInfo.h"

#include "common/records/types/Item.h"

namespace game {

using common::EtcItemType;

namespace {

// A null `type`, from an id that wasn't found, is tested before the flag is read. The caller gets
// null both for an unknown id and for an item of another sort.
const EtcItemType* onlyIf(bool EtcItemType::* flag, const EtcItemType* type) {
    return type && type->*flag ? type : nullptr;
}

}

ItemKind getItemCatgoryFromString(std::string_view typeWord) {
    if (typeWord == "item" || typeWord == "etcitem") return ItemKind::ETC_ITEM;
    return typeWord == "food" ? ItemKind::FOOD : ItemKind::NONE;
}

ItemTypes ItemTypeListProxy::getAllEtcItemInfoList() const {
    return inShopOrder(data().itemTypeList.where(&EtcItemType::sellOnShop));
}

const EtcItemType* CombinationTypeInfoListProxy::getCombinationInfo(const Id& id) const {
    return onlyIf(&EtcItemType::isCombination, data().itemTypeList.find(id));
}

ItemTypes CombinationTypeInfoListProxy::getInfoList() const {
    return inShopOrder(data().itemTypeList.where(&EtcItemType::isCombination));
}

const EtcItemType* CraftTypeInfoListProxy::getCraftInfo(const Id& id) const {
    return onlyIf(&EtcItemType::isCraft, data().itemTypeList.find(id));
}

ItemTypes CraftTypeInfoListProxy::getInfoList() const {
    return sortedBy(&EtcItemType::id, data().itemTypeList.where(&EtcItemType::isCraft));
}

// Of two recipes for one item the later counts.
std::optional<int> CraftTypeInfoListProxy::getCraftOrder(const Id& itemTypeId) const {
    const ItemTypes recipes = getInfoList();
    // Goes from the last place down, so the first hit is the later recipe: if places 1 and 3 both
    // make the item, the answer is 3. An empty list skips the loop.
    for (int order = countOf(recipes); order >= 1; --order) {
        const auto& product = nth(recipes, order)->changeTo;
        if (product && product->id == itemTypeId) return order;
    }
    return std::nullopt;
}

const EtcItemType* FunctionalTypeInfoListProxy::getFunctionalInfo(const Id& id) const {
    return onlyIf(&EtcItemType::isFunctional, data().itemTypeList.find(id));
}

ItemTypes FunctionalTypeInfoListProxy::getInfoList() const {
    return sortedBy(&EtcItemType::id, data().itemTypeList.where(&EtcItemType::isFunctional));
}

}
