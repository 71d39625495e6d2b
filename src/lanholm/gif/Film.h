#pragma once
#include "lanholm/gif/Palette.h"

#include <filesystem>
#include <functional>

namespace engine {
class Raster;
}

namespace Lanholm {

// The frames of a recording, kept until their common palette is known. It needs no engine, so any one thread
// may work on it.
class Film {
public:
    Film(int width, int height, int framesPerSecond)
        : width_(width)
        , height_(height)
        , framesPerSecond_(framesPerSecond) {}

    // The picture is scaled to the film's size. Where numbers are skipped, the frame before stays longer.
    void add(const engine::Raster& picture, int number);

    // An endless loop. The file appears whole or not at all; `goOn` is asked after each frame.
    bool writeGif(const std::filesystem::path& file,
                  const std::function<bool(int total, int left)>& goOn) const;

private:
    struct Frame {
        int number;
        std::vector<Rgb565> pixels;
    };
    bool encode(const std::filesystem::path& file, const std::function<bool(int, int)>& goOn) const;
    int delayAfter(std::size_t index) const;

    const int width_, height_, framesPerSecond_;
    std::vector<Frame> frames_;
    std::vector<std::uint32_t> colorCounts_ = std::vector<std::uint32_t>(RGB565_COLORS);
};

}
