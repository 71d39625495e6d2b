#pragma once
#include "common/StaticData.h"
#include "common/records/types/Item.h"

namespace common {

// What a thief meets on a field: honey makes its meal ten times as long, pepper sends it flying home.
enum class Trap { NONE, HONEY, HOT };

inline Trap trapOf(const Id& itemTypeId, const StaticData& data) {
    const EtcItemType* item = data.itemTypeList.find(itemTypeId);
    switch (item ? item->functionalType : FunctionalType::NONE) {
    case FunctionalType::HONEY:
    case FunctionalType::HONEY_COUNT: return Trap::HONEY;
    case FunctionalType::HOT:
    case FunctionalType::HOT_COUNT: return Trap::HOT;
    case FunctionalType::STICKER:
    case FunctionalType::NONE: break;
    }
    return Trap::NONE;
}

}
