/*
 * Gives an item's picture path: id 12 becomes "item/item12__50p.png".
 */
#pragma once
#include "common/Id.h"

#include <string>

namespace game {

inline std::string itemPicture(const common::Id& itemTypeId) {
    return "item/item" + itemTypeId.text() + "__50p.png";
}

}
