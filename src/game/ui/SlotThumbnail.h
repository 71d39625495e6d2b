#pragma once
#include "common/Id.h"
#include "engine/Node.h"

namespace game {

class Game;

// What a slot of a list offers.
enum class Thumbnail {
    CANDY_FIELD,
    GOLD_FIELD,
    CROP,
    DECO, // houses too
    EXPANSION,
    PET,
    PET_CLASS, // dark while none of them can be had
    ITEM,
    CANDY,
    GOLD,
    GOTCHA
};

// Puts a small picture of it into the middle of a node, in place of what was there.
void attachThumbnail(Game& game, engine::Node& node, Thumbnail kind, const common::Id& typeId = {});

}
