/*
 * Works out which whole pixels a placed part covers, exactly for upright parts and generously for
 * turned ones.
 */
#include "engine/Painter.h"

namespace engine {

std::optional<PixelBox> alignedBox(const PixelBox& part, const Transform& place) {
    if (!place.upright() || place.d < 0) return std::nullopt;
    const float end = place.tx + place.a * float(part.width);
    // When mirrored, tx is the right edge: a = -2, width 5 and tx = 20 give x = 10 and width 10.
    const int x = int(std::lround(std::min(place.tx, end))), y = int(std::lround(place.ty));
    if (std::abs(place.a) == 1 && place.d == 1) return PixelBox{x, y, part.width, part.height};
    return PixelBox{x, y, int(std::lround(std::max(place.tx, end))) - x,
                    int(std::lround(place.ty + place.d * float(part.height))) - y};
}

PixelBox warpedBox(const PixelBox& part, const Transform& place) {
    // The half pixel is added before placing, so it grows with the scale: at 4 it is two pixels.
    const Rect box = place.bounds({{-0.5f, -0.5f}, {float(part.width) + 1, float(part.height) + 1}});
    return boxAround(std::array{box.origin, Point{box.right(), box.top()}});
}

// Needs at least one point. Rounds outwards.
PixelBox boxAround(std::span<const Point> points) {
    Point low = points[0], high = points[0];
    for (const Point p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    const int left = int(std::floor(low.x)), top = int(std::floor(low.y));
    return {left, top, int(std::ceil(high.x)) - left, int(std::ceil(high.y)) - top};
}

}
