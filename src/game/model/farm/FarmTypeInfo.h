#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "game/model/TypeInfoProxy.h"

namespace game {

// The crops. Lists hold those that the game data marks as `opened`, in its order.
class CropTypeListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Crops = TypeList<common::CropType>;

    const common::CropType* getPlantInfo(const Id& id) const { return data().cropTypeList.find(id); }

    Crops getPlantInfoList() const;
    const common::CropType* getPlantInfoByIndex(int n) const { return nth(getPlantInfoList(), n); } // from 1
    int getOpenedTypeNum() const { return countOf(getPlantInfoList()); }
    Crops getPlantInfoListOnLevel(int level) const;
};

// The decorations and buildings. Lists are in shop order; places in them count from 1.
class DecoTypeInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Types = TypeList<common::DecoType>;

    const common::DecoType* getDecoTypeInfo(const Id& id) const { return data().decoTypeList.find(id); }

    Types getDecoTypeList(common::ItemCategory category, bool openedOnly = true) const;
    const common::DecoType* getDecoTypeInfoByIndex(common::ItemCategory category, int n) const;
    int getDecoTypeNum(common::ItemCategory category, bool openedOnly) const;
    int getIndexById(common::ItemCategory category, const Id& id) const; // among the opened ones, or -1

    // The opened ones of any category that are marked as new.
    Types getNewDecoTypeList() const;
    const common::DecoType* getNewDecoTypeInfoByIndex(int n) const { return nth(getNewDecoTypeList(), n); }
    int getNewDecoTypeNum() const { return countOf(getNewDecoTypeList()); }

    Types getDecoTypeInfoListOnLevel(int level, bool openedOnly = true) const;
};

// The tabs of the decoration shop. A tab with nothing to offer doesn't exist.
class DecoTypicalTypeListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::DecoTypicalType* getDecoTypicalTypeInfoByType(common::ItemCategory category) const;
    TypeList<common::DecoTypicalType> getTypicalList() const; // the opened ones, in shop order
    int getTypicalListNum() const { return countOf(getTypicalList()); }

private:
    bool hasOffers(const common::DecoTypicalType& tab) const;
};

// The steps by which a farm grows. Lists are in shop order.
class ExpandCostListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;
    using Steps = TypeList<common::ExtendCost>;

    const common::ExtendCost* getExpandCostInfoBySize(int size) const {
        return data().extendCostList.find(size);
    }

    Steps getAvailableExpandCostList() const; // those beyond the size of the farm on screen
    Steps getAvailableExpandCostLisOnLevel(int level) const;
};

}
