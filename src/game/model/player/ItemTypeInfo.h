#pragma once
#include "common/records/types/Item.h"
#include "game/model/TypeInfoProxy.h"

namespace game {

using ItemTypes = TypeList<common::EtcItemType>;

enum class ItemKind { NONE, ETC_ITEM, FOOD };
// The kind for which an item type's `type` stands.
ItemKind getItemCatgoryFromString(std::string_view typeWord);

// Everything that a player can hold as a count, currencies and recipes included.
class ItemTypeListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::EtcItemType* getEtcItemInfo(const Id& id) const { return data().itemTypeList.find(id); }
    ItemTypes getAllEtcItemInfoList() const; // those for the shop, opened or not, in shop order
};

// The items that are recipes for turning one breed into another.
class CombinationTypeInfoListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::EtcItemType* getCombinationInfo(const Id& id) const; // null for any other item
    ItemTypes getInfoList() const;                                     // in shop order
};

// The items that are craft recipes.
class CraftTypeInfoListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::EtcItemType* getCraftInfo(const Id& id) const; // null for any other item
    ItemTypes getInfoList() const;                               // by id
    // The place in that list, from 1, of the recipe that makes this item.
    std::optional<int> getCraftOrder(const Id& itemTypeId) const;
};

// The items with an effect: honey, pepper and stickers.
class FunctionalTypeInfoListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::EtcItemType* getFunctionalInfo(const Id& id) const; // null for any other item
    ItemTypes getInfoList() const;                                    // by id
};

}
