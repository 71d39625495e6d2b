#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SDL_Surface;

namespace engine {

// Pixels ready to be drawn: premultiplied ARGB, from the upper-left corner on. Once sealed, each row knows
// where it is empty and where it is solid, so that drawing skips the one and copies the other.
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

    void mirror(); // left becomes right
    void seal();
    std::span<const Run> runs(int y) const {
        return {runs_.data() + firstRun_[y], runs_.data() + firstRun_[y + 1]};
    }

    mutable std::shared_ptr<void> uploaded; // its place in the graphics memory, where there is any

private:
    int width_, height_;
    std::vector<uint32_t> pixels_;
    std::vector<Run> runs_;
    std::vector<uint32_t> firstRun_;
};

}
