#pragma once
#include "common/Token.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SDL_Surface;

namespace engine {

struct PixelBox {
    int x = 0, y = 0, width = 0, height = 0;

    int right() const { return x + width; }
    int bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }
    PixelBox cut(const PixelBox& o) const {
        const int left = std::max(x, o.x), top = std::max(y, o.y);
        return {left, top, std::max(0, std::min(right(), o.right()) - left),
                std::max(0, std::min(bottom(), o.bottom()) - top)};
    }
    bool operator==(const PixelBox&) const = default;
};

// A bitmap: premultiplied ARGB, top row first. Sealing ends its making: it records the transparent and opaque
// spans of each row, so that drawing skips the former and copies the latter, and drops the transparent ends
// of the rows, which are half of a sheep's picture.
class Raster {
public:
    struct Run {
        int16_t from, to;
        bool solid;
    };

    Raster(int width, int height);
    explicit Raster(SDL_Surface& surface); // of any format

    // A row of a sealed raster.
    class Line {
    public:
        uint32_t operator[](int x) const { return x >= from_ && x < to_ ? pixels_[x - from_] : 0; }
        const uint32_t* at(int x) const { return pixels_ + (x - from_); } // within a run

    private:
        friend class Raster;
        const uint32_t* pixels_;
        int from_, to_;
    };

    int width() const { return width_; }
    int height() const { return height_; }
    // Until it is sealed.
    uint32_t* row(int y) { return pixels_.data() + size_t(y) * width_; }
    const uint32_t* row(int y) const { return pixels_.data() + size_t(y) * width_; }
    void mirror(); // horizontally
    void seal();

    Line line(int y) const {
        const auto all = runs(y);
        Line line;
        line.pixels_ = pixels_.data() + firstPixel_[y];
        line.from_ = all.empty() ? 0 : all.front().from;
        line.to_ = all.empty() ? 0 : all.back().to;
        return line;
    }
    std::span<const Run> runs(int y) const {
        return {runs_.data() + firstRun_[y], runs_.data() + firstRun_[y + 1]};
    }
    const PixelBox& solidCore() const { return solidCore_; } // an opaque box around the middle, or empty
    uint64_t serial() const { return serial_; }              // unique among sealed rasters
    size_t bytes() const;

    mutable common::Token uploaded; // its texture, if it was drawn by the GPU

private:
    PixelBox findSolidCore() const;

    int width_, height_;
    uint64_t serial_ = 0;
    PixelBox solidCore_;
    std::vector<uint32_t> pixels_;
    std::vector<Run> runs_;
    std::vector<uint32_t> firstRun_, firstPixel_; // of each row
};

}
