#pragma once
#include "engine/Canvas.h"
#include "engine/Raster.h"

#include <array>
#include <optional>

namespace engine {

// How a raster is drawn: its tint, and alpha or additive blending.
struct Paint {
    Color tint;
    bool additive = false;

    bool plain() const { return tint == Color{} && !additive; }
    bool opaque() const { return tint.a == 255 && !additive; }
};

// The rendering backend, for the screen or a raster. Coordinates are pixels, y down.
class Painter {
public:
    virtual ~Painter() = default;
    // Draws a part of a raster. `place` maps the part's pixels to the target's.
    virtual void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) = 0;
    virtual void fill(const PixelBox&, Color) = 0;
    virtual void fill(std::span<const Point> convex, Color) = 0;
    virtual void clip(const PixelBox&) = 0;
};

// The whole pixels that a part lands on, mirrored or not; none if it is turned or upside down.
std::optional<PixelBox> alignedBox(const PixelBox& part, const Transform& place);
// The pixels that a turned part may touch.
PixelBox warpedBox(const PixelBox& part, const Transform& place);
PixelBox boxAround(std::span<const Point>);

}
