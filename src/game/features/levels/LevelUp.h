#pragma once
#include "common/records/Item.h"

#include <vector>

namespace game {

// A level that the player has just reached, and what the server paid for it.
struct LevelUp {
    int level = 0;
    std::vector<common::ItemRecord> gains;
};

}
