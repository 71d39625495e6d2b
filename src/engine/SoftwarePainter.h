#pragma once
#include "engine/Painter.h"

namespace engine {

// The software renderer: draws the screen when there is no GPU, and all composed pictures.
class SoftwarePainter : public Painter {
public:
    explicit SoftwarePainter(Raster& target);

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(const PixelBox&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;

private:
    void blit(const Raster&, const PixelBox& part, const PixelBox& to, bool mirrored, const Paint&);
    void stretch(const Raster&, const PixelBox& part, const PixelBox& to, bool mirrored, const Paint&);
    void warp(const Raster&, const PixelBox& part, const Transform& place, const Paint&);

    Raster& target_;
    PixelBox clip_;
    std::vector<uint32_t> samples_;  // one resampled row, before it is blended
    std::vector<uint32_t> unpacked_; // the pixels that `samples_` is taken from
};

}
