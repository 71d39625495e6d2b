#pragma once
#include "common/Placement.h"
#include "engine/Geometry.h"
#include "lanholm/farm/FarmTypes.h"

// Where tiles lie on the map: a diamond each, 50 wide and 25 high, (0, 0) at the top of the farm.
namespace Lanholm {

inline constexpr engine::Size TILE{50, 25};

// Corners have whole numbers, middles halves: (0.5, 0.5) is the middle of the top tile.
constexpr engine::Point mapPoint(float x, float y) {
    return {(y - x) * TILE.width / 2, -(x + y) * TILE.height / 2};
}

inline TilePosition tileAt(engine::Point p) {
    const float across = p.x / TILE.width, down = -p.y / TILE.height;
    return {down - across, down + across};
}

inline engine::Point topCorner(const common::Footprint& f) {
    return mapPoint(static_cast<float>(f.x), static_cast<float>(f.y));
}

inline engine::Point middle(const common::Footprint& f) {
    return mapPoint(static_cast<float>(f.x) + static_cast<float>(f.sizeX) / 2,
                    static_cast<float>(f.y) + static_cast<float>(f.sizeY) / 2);
}

// The four corners of a diamond of tiles: top, right, bottom, left.
inline std::array<engine::Point, 4> corners(float x, float y, float sizeX, float sizeY) {
    return {mapPoint(x, y), mapPoint(x, y + sizeY), mapPoint(x + sizeX, y + sizeY), mapPoint(x + sizeX, y)};
}

inline bool contains(const common::Footprint& f, TilePosition tile) {
    return tile.x >= f.x && tile.x < f.x + f.sizeX && tile.y >= f.y && tile.y < f.y + f.sizeY;
}

}
