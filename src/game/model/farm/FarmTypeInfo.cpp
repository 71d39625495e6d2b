/*
 * Answers questions about the game data: which crops, decorations, shop tabs and farm expansions
 * exist, are opened or belong to a level. Each list is filtered from the data anew on every call,
 * and counts and places are taken from those same lists, so they agree with what a list shows.
 * Shop tabs depend on the decoration lists, and the available expansions on the farm on screen.
 */
#include "game/model/farm/FarmTypeInfo.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "game/model/farm/FarmOnScreen.h"

namespace game {

using common::CropType;
using common::DecoType;
using common::DecoTypicalType;
using common::ExtendCost;

CropTypeListProxy::Crops CropTypeListProxy::getPlantInfoList() const {
    return data().cropTypeList.where(&CropType::opened);
}

CropTypeListProxy::Crops CropTypeListProxy::getPlantInfoListOnLevel(int level) const {
    // The level alone isn't enough: a crop that isn't marked as opened stays out even if its level
    // fits.
    return data().cropTypeList.where(
        [&](const CropType& crop) { return crop.opened && opensAt(level, crop); });
}

DecoTypeInfoProxy::Types DecoTypeInfoProxy::getDecoTypeList(common::ItemCategory category,
                                                            bool openedOnly) const {
    return inShopOrder(data().decoTypeList.where(
        [&](const DecoType& type) { return type.type == category && (type.opened || !openedOnly); }));
}

const DecoType* DecoTypeInfoProxy::getDecoTypeInfoByIndex(common::ItemCategory category, int n) const {
    return nth(getDecoTypeList(category), n);
}

int DecoTypeInfoProxy::getDecoTypeNum(common::ItemCategory category, bool openedOnly) const {
    return countOf(getDecoTypeList(category, openedOnly));
}

int DecoTypeInfoProxy::getIndexById(common::ItemCategory category, const Id& id) const {
    // Searches the same opened list that getDecoTypeInfoByIndex() uses, so places from one fit the
    // other. A type of another category, or one not opened, gives -1.
    return positionOf(getDecoTypeInfo(id), getDecoTypeList(category)).value_or(-1);
}

DecoTypeInfoProxy::Types DecoTypeInfoProxy::getNewDecoTypeList() const {
    return inShopOrder(
        data().decoTypeList.where([](const DecoType& type) { return type.opened && type.isNew; }));
}

DecoTypeInfoProxy::Types DecoTypeInfoProxy::getDecoTypeInfoListOnLevel(int level, bool openedOnly) const {
    return inShopOrder(data().decoTypeList.where(
        [&](const DecoType& type) { return opensAt(level, type) && (type.opened || !openedOnly); }));
}

const DecoTypicalType*
DecoTypicalTypeListProxy::getDecoTypicalTypeInfoByType(common::ItemCategory category) const {
    // Tabs are found by the category's name. The result is null both for an unknown tab and for
    // one without offers; `opened` is tested only in getTypicalList().
    const DecoTypicalType* tab = data().decoTypicalTypeList.find(nameOf(category));
    return tab && hasOffers(*tab) ? tab : nullptr;
}

TypeList<DecoTypicalType> DecoTypicalTypeListProxy::getTypicalList() const {
    return inShopOrder(data().decoTypicalTypeList.where(
        [this](const DecoTypicalType& tab) { return tab.opened && hasOffers(tab); }));
}

bool DecoTypicalTypeListProxy::hasOffers(const DecoTypicalType& tab) const {
    const auto& decos = use<DecoTypeInfoProxy>();
    // The NEW tab collects types by their isNew mark instead of their category, so it needs its
    // own count. For other tabs only opened types matter: with three types and none opened the
    // count is 0, and the tab has no offers.
    return (tab.type == common::ItemCategory::NEW ? decos.getNewDecoTypeNum()
                                                  : decos.getDecoTypeNum(tab.type, true)) > 0;
}

ExpandCostListProxy::Steps ExpandCostListProxy::getAvailableExpandCostList() const {
    const int size = use<CurrentFarmInfoProxy>()->farmSize;
    return inShopOrder(
        data().extendCostList.where([&](const ExtendCost& step) { return step.sizeTo > size; }));
}

ExpandCostListProxy::Steps ExpandCostListProxy::getAvailableExpandCostLisOnLevel(int level) const {
    // Looks only at the level, so steps that the farm has already taken are included.
    return inShopOrder(
        data().extendCostList.where([&](const ExtendCost& step) { return opensAt(level, step); }));
}

}
