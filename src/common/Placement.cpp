/*
 * Counts for each layer how many objects cover each tile, and searches that grid for room. Both
 * put() and remove() go through add(), which clips to the 64 x 64 grid and not to the farm. To
 * undo a put(), remove() needs the same footprint and layer.
 */
#include "common/Placement.h"

#include "common/Saturate.h"

#include <algorithm>
#include <tuple>

namespace common {

Placement::Placement(int farmSize)
    : farmSize_(std::clamp(farmSize, 0, MAX_SIZE)) {}

bool Placement::isInside(const Footprint& object) const {
    // Subtracts sizes rather than adding them to positions, as huge coordinates would overflow the
    // sum.
    return object.x >= 0 && object.y >= 0 && object.sizeX >= 0 && object.sizeY >= 0 &&
           object.x <= farmSize_ - object.sizeX && object.y <= farmSize_ - object.sizeY;
}

bool Placement::isFree(const Footprint& object, Layer layer) const {
    if (!isInside(object)) return false;
    const Rows& occupied = occupied_[static_cast<std::size_t>(layer)];
    for (int y = object.y; y < object.y + object.sizeY; ++y)
        for (int x = object.x; x < object.x + object.sizeX; ++x)
            if (occupied[y][x]) return false;
    return true;
}

void Placement::add(const Footprint& object, Layer layer, int change) {
    Rows& occupied = occupied_[static_cast<std::size_t>(layer)];
    for (int y = std::max(object.y, 0); y < std::min(saturatedSum(object.y, object.sizeY), MAX_SIZE); ++y)
        for (int x = std::max(object.x, 0); x < std::min(saturatedSum(object.x, object.sizeX), MAX_SIZE); ++x)
            occupied[y][x] = static_cast<std::uint8_t>(occupied[y][x] + change);
}

Tile Placement::getEmptyArea(const Footprint& object, Layer layer) const {
    constexpr int HIDDEN = 16; // a path below a house is as good as one that can be seen four tiles away
    const bool isPath = layer == Layer::FLOOR;
    // On a farm of 20, size 3 can start at 17 at most; an object larger than the farm gets 0.
    const auto lastPlace = [this](int size) { return farmSize_ - std::clamp(size, 0, farmSize_); };
    const Tile last{lastPlace(object.sizeX), lastPlace(object.sizeY)};
    const Tile start{std::clamp(object.x, 0, last.x), std::clamp(object.y, 0, last.y)};
    Tile best = start;
    auto bestRank = std::tuple(INT32_MAX, 0, 0);
    for (int y = 0; y <= last.y; ++y) {
        for (int x = 0; x <= last.x; ++x) {
            const Footprint place{x, y, object.sizeX, object.sizeY};
            const int dx = x - start.x, dy = y - start.y;
            const bool isHidden = isPath && (dx != 0 || dy != 0) && !isFree(place, Layer::STANDING);
            const int depth = isPath ? -x - y : x + y; // a path goes on before a house, not behind it
            // Squared distance counts first: a path place one tile off but hidden ranks 1 + 16 =
            // 17 and loses to a visible one four tiles off with 16.
            const auto rank = std::tuple(dx * dx + dy * dy + (isHidden ? HIDDEN : 0), depth, x);
            // The rank is compared first, which spares worse places the scan of their tiles.
            if (rank >= bestRank || !isFree(place, layer)) continue;
            best = {x, y};
            bestRank = rank;
        }
    }
    return best;
}

}
