#pragma once
#include "common/Token.h"
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SDL_Surface;

namespace engine {

// A bitmap: premultiplied ARGB, top row first. Sealing records the transparent and opaque spans of each row,
// so that drawing skips the former and copies the latter.
class Raster {
public:
    struct Run {
        int16_t from, to;
        bool solid;
    };

    Raster(int width, int height);
    explicit Raster(SDL_Surface& surface); // of any format

    int width() const { return width_; }
    int height() const { return height_; }
    uint32_t* row(int y) { return pixels_.data() + size_t(y) * width_; }
    const uint32_t* row(int y) const { return pixels_.data() + size_t(y) * width_; }

    void mirror(); // horizontally
    void seal();
    std::span<const Run> runs(int y) const {
        return {runs_.data() + firstRun_[y], runs_.data() + firstRun_[y + 1]};
    }

    mutable common::Token uploaded; // its slot in the texture atlas, if uploaded

private:
    int width_, height_;
    std::vector<uint32_t> pixels_;
    std::vector<Run> runs_;
    std::vector<uint32_t> firstRun_;
};

}
