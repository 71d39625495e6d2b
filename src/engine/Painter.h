#pragma once
#include "engine/Canvas.h"
#include "engine/Raster.h"

namespace engine {

struct PixelBox {
    int x = 0, y = 0, width = 0, height = 0;

    int right() const { return x + width; }
    int bottom() const { return y + height; }
    PixelBox cut(const PixelBox& o) const {
        const int left = std::max(x, o.x), top = std::max(y, o.y);
        return {left, top, std::max(0, std::min(right(), o.right()) - left),
                std::max(0, std::min(bottom(), o.bottom()) - top)};
    }
    bool operator==(const PixelBox&) const = default;
};

// How a raster is drawn: its tint, and alpha or additive blending.
struct Paint {
    Color tint;
    bool additive = false;

    bool plain() const { return tint == Color{} && !additive; }
};

// The rendering backend, for the screen or a raster. Coordinates are pixels, y down.
class Painter {
public:
    virtual ~Painter() = default;
    // Draws a part of a raster. `place` maps the part's pixels to the target's.
    virtual void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) = 0;
    virtual void fill(std::span<const Point> convex, Color) = 0;
    virtual void clip(const PixelBox&) = 0;
};

}
