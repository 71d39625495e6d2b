#pragma once
#include "engine/Painter.h"

namespace engine {

// The software renderer: draws the screen when there is no GPU, and all composed pictures.
class SoftwarePainter : public Painter {
public:
    explicit SoftwarePainter(Raster& target);

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;

private:
    void copyPlain(const Raster&, const PixelBox& part, int x, int y);
    void copyTinted(const Raster&, const PixelBox& part, int x, int y, const Paint&);
    void stretch(const Raster&, const PixelBox& part, const PixelBox& to, const Paint&);
    void warp(const Raster&, const PixelBox& part, const Transform& place, const Paint&);

    Raster& target_;
    PixelBox clip_;
};

}
