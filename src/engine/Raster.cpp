#include "engine/Raster.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

Raster::Raster(int width, int height)
    : width_(width)
    , height_(height)
    , pixels_(size_t(width) * height) {}

Raster::Raster(SDL_Surface& surface)
    : Raster(surface.w, surface.h) {
    SDL_ConvertPixels(surface.w, surface.h, surface.format->format, surface.pixels, surface.pitch,
                      SDL_PIXELFORMAT_ARGB8888, pixels_.data(), width_ * 4);
    SDL_PremultiplyAlpha(width_, height_, SDL_PIXELFORMAT_ARGB8888, pixels_.data(), width_ * 4,
                         SDL_PIXELFORMAT_ARGB8888, pixels_.data(), width_ * 4);
}

void Raster::mirror() {
    for (int y = 0; y < height_; ++y) std::reverse(row(y), row(y) + width_);
}

void Raster::seal() {
    enum Kind { EMPTY, MIXED, SOLID };
    const auto kind = [](uint32_t pixel) { return pixel == 0 ? EMPTY : pixel >> 24 == 255 ? SOLID : MIXED; };
    firstRun_.assign(1, 0);
    uint32_t kept = 0;
    for (int y = 0; y < height_; ++y) {
        const uint32_t* pixels = row(y);
        for (int x = 0; x < width_;) {
            const int from = x;
            const Kind now = kind(pixels[x]);
            while (x < width_ && kind(pixels[x]) == now) ++x;
            if (now != EMPTY) runs_.push_back({int16_t(from), int16_t(x), now == SOLID});
        }
        firstRun_.push_back(uint32_t(runs_.size()));
        firstPixel_.push_back(kept);
        if (const auto all = runs(y); !all.empty()) {
            std::copy(pixels + all.front().from, pixels + all.back().to, pixels_.data() + kept);
            kept += uint32_t(all.back().to - all.front().from);
        }
    }
    pixels_.resize(kept);
    pixels_.shrink_to_fit();
    runs_.shrink_to_fit();
    solidCore_ = findSolidCore();
    static uint64_t sealed = 0;
    serial_ = ++sealed;
}

// The solid run through the middle, extended up and down for as long as it stays solid.
PixelBox Raster::findSolidCore() const {
    const auto solidRun = [this](int y, int from, int to) -> const Run* {
        if (y < 0 || y >= height_) return nullptr;
        for (const Run& run : runs(y)) {
            if (run.solid && run.from <= from && run.to >= to) return &run;
        }
        return nullptr;
    };
    const Run* middle = solidRun(height_ / 2, width_ / 2, width_ / 2 + 1);
    if (!middle) return {};
    int top = height_ / 2, bottom = top + 1;
    while (solidRun(top - 1, middle->from, middle->to)) --top;
    while (solidRun(bottom, middle->from, middle->to)) ++bottom;
    return {middle->from, top, middle->to - middle->from, bottom - top};
}

size_t Raster::bytes() const {
    return (pixels_.size() + firstRun_.size() + firstPixel_.size()) * sizeof(uint32_t) +
           runs_.size() * sizeof(Run);
}

}
