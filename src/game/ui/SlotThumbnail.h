#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Rows.h"
#include "engine/Node.h"

#include <optional>

namespace game {

class Game;

// What a small picture shows. The id that goes with it is the type's, unless a comment says otherwise.
enum class Thumbnail {
    CANDY_FIELD,
    GOLD_FIELD,
    CROP,
    DECO, // houses too
    EXPANSION,
    PET,
    PET_CLASS, // dark while none of its breeds can be had
    ITEM,
    CANDY,
    GOLD,
    GOTCHA,
    NPC,    // its id, or the name of its picture or animation in the folder "npc"
    PLAYER, // the address of their portrait
};

// For a price or reward row.
constexpr Thumbnail thumbnailOfRow(common::Attr attr) {
    if (attr == common::Attr::DECO) return Thumbnail::DECO;
    return attr == common::Attr::PET ? Thumbnail::PET : Thumbnail::ITEM;
}

inline constexpr int TAG_SLOT_THUMBNAIL = 100;

// Puts a small picture into the middle of a node, in place of what was there, and returns it. At scale 1 it
// just fits, but a field or an expansion has its own size; pets are a little smaller unless a scale is given.
// An unknown id gives a plain picture.
engine::NodePtr attachThumbnail(Game& game, engine::Node& node, Thumbnail kind, const common::Id& id = {},
                                std::optional<float> scale = {});
// This pet as it is now: in its box, a lamb, or grown.
engine::NodePtr attachThumbnail(Game& game, engine::Node& node, const common::PetRecord& pet,
                                std::optional<float> scale = {});

// A picture or an animation of the folder "npc" at its own size; null for any other file.
engine::NodePtr getNPCthumbnail(const std::string& fileName);

}
