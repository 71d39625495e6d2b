#pragma once
#include "common/StaticData.h"
#include "common/records/types/Item.h"

namespace common {

// What a thief meets on a field: honey makes its meal ten times as long, pepper sends it flying home.
enum class Trap { NONE, HONEY, HOT };

inline Trap trapOf(const Id& itemTypeId, const StaticData& data) {
    const EtcItemType* item = data.itemTypeList.find(itemTypeId);
    if (!item) return Trap::NONE;
    const std::string& kind = item->functionalType;
    if (kind == "honey" || kind == "honeyCount") return Trap::HONEY;
    return kind == "hot" || kind == "hotCount" ? Trap::HOT : Trap::NONE;
}

}
