#pragma once
#include "engine/Painter.h"

namespace engine {

// Draws with the processor into a raster: the screen where no graphics card is, and all composed pictures.
class SoftwarePainter : public Painter {
public:
    explicit SoftwarePainter(Raster& target);

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Ink&) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;

private:
    void copyPlain(const Raster&, const PixelBox& part, int x, int y);
    void copyInked(const Raster&, const PixelBox& part, int x, int y, const Ink&);
    void stretch(const Raster&, const PixelBox& part, const PixelBox& to, const Ink&);
    void warp(const Raster&, const PixelBox& part, const Transform& place, const Ink&);

    Raster& target_;
    PixelBox clip_;
};

}
