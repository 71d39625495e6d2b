/*
 * Collects scaled frames and writes them as an endless GIF with one common palette. `add` blends
 * each picture down or up to the film's size and counts the colours. `writeGif` has to come after
 * the last `add`, because the palette is chosen from the counts of all frames. It encodes into a
 * ".part" file that takes the final name only on success.
 */
#include "lanholm/gif/Film.h"

#include "common/Disk.h"
#include "engine/Raster.h"

#include <cgif.h>

namespace Lanholm {

namespace {

constexpr std::size_t COLORS = 255; // the last index marks the pixels that haven't changed

// Where a pixel of the film lies between two of the picture.
struct Between {
    int first, second;
    std::uint32_t share; // of the second, in 256ths
};

// Matches pixel centres. From 4 pixels to 2, the first lies at 0.5: halfway between 0 and 1, with
// a share of 128. At the edges the position is held inside the picture.
Between locate(int at, int filmLength, int pictureLength) {
    const float exact = std::max(0.f, (float(at) + 0.5f) * float(pictureLength) / float(filmLength) - 0.5f);
    const int first = int(exact);
    return {first, std::min(first + 1, pictureLength - 1), std::uint32_t((exact - float(first)) * 256)};
}

std::uint32_t mix(std::uint32_t first, std::uint32_t second, std::uint32_t share) {
    const auto mixed = [&](std::uint32_t mask) {
        // Red and blue are far enough apart to be multiplied together; green would run into them
        // and goes separately. The weights add up to 256, which the shift takes out again.
        return ((first & mask) * (256 - share) + (second & mask) * share) >> 8 & mask;
    };
    return mixed(0xff00ff) | mixed(0x00ff00);
}

}

void Film::add(const engine::Raster& picture, int number) {
    Frame frame{number, {}};
    frame.pixels.reserve(std::size_t(width_) * std::size_t(height_));
    for (int y = 0; y < height_; ++y) {
        const Between rows = locate(y, height_, picture.height());
        for (int x = 0; x < width_; ++x) {
            const Between columns = locate(x, width_, picture.width());
            const auto inRow = [&](int row) {
                return mix(picture.row(row)[columns.first], picture.row(row)[columns.second], columns.share);
            };
            // Blends along both rows first, then between them, so four pixels count.
            const Rgb565 color = toRgb565(mix(inRow(rows.first), inRow(rows.second), rows.share));
            frame.pixels.push_back(color);
            ++colorCounts_[color];
        }
    }
    frames_.push_back(std::move(frame));
}

// In hundredths of a second, rounded so that the sum stays true: 7, 7, 6 for 15 frames a second.
int Film::delayAfter(std::size_t index) const {
    const auto begin = [this](int number) {
        // Rounds up: at 15 frames a second, frames 0 to 3 begin at 0, 7, 14 and 20.
        return (number * 100 + framesPerSecond_ - 1) / framesPerSecond_;
    };
    const int number = frames_[index].number;
    // The last frame lasts for one number. When 3 follows 1, frame 1 stays for 20 - 7 = 13.
    return begin(index + 1 < frames_.size() ? frames_[index + 1].number : number + 1) - begin(number);
}

bool Film::writeGif(const std::filesystem::path& file, const std::function<bool(int, int)>& goOn) const {
    const std::filesystem::path unfinished = file.string() + ".part";
    std::error_code error;
    // `encode` reads the first frame, so an empty film must not get there.
    if (!frames_.empty() && encode(unfinished, goOn)) {
        common::renameDurably(unfinished, file, error);
        if (!error) return true;
    }
    std::filesystem::remove(unfinished, error);
    return false;
}

bool Film::encode(const std::filesystem::path& file, const std::function<bool(int, int)>& goOn) const {
    Palette palette(colorCounts_, COLORS);
    CGIF_Config config{.pGlobalPalette = palette.rgb.data(),
                       .path = file.c_str(),
                       .attrFlags = CGIF_ATTR_IS_ANIMATED,
                       .width = std::uint16_t(width_),
                       .height = std::uint16_t(height_),
                       .numGlobalPaletteEntries = std::uint16_t(palette.rgb.size() / 3),
                       .numLoops = CGIF_INFINITE_LOOP};
    CGIF* gif = cgif_newgif(&config);
    if (!gif) return false;

    std::vector<std::uint8_t> indices(frames_.front().pixels.size());
    bool isWhole = true;
    for (std::size_t i = 0; isWhole && i < frames_.size(); ++i) {
        std::ranges::transform(frames_[i].pixels, indices.begin(),
                               [&](Rgb565 color) { return palette.indexOf[color]; });
        // Unchanged pixels become transparent and only the changed rectangle is stored, which is
        // why one index stays free.
        CGIF_FrameConfig frame{.pImageData = indices.data(),
                               .genFlags = CGIF_FRAME_GEN_USE_TRANSPARENCY | CGIF_FRAME_GEN_USE_DIFF_WINDOW,
                               .delay = std::uint16_t(delayAfter(i))};
        isWhole =
            cgif_addframe(gif, &frame) == CGIF_OK && goOn(int(frames_.size()), int(frames_.size() - i - 1));
    }
    // The GIF is closed after a failure or a stop too, as this releases it.
    return cgif_close(gif) == CGIF_OK && isWhole;
}

}
