#pragma once
#include <cstdint>
#include <vector>

namespace Lanholm {

using Rgb565 = std::uint16_t;
inline constexpr std::size_t RGB565_COLORS = 1 << 16;

constexpr Rgb565 toRgb565(std::uint32_t argb) {
    return Rgb565((argb >> 8 & 0xf800) | (argb >> 5 & 0x07e0) | (argb >> 3 & 0x001f));
}

// A few colours that stand for many.
struct Palette {
    std::vector<std::uint8_t> rgb;     // three bytes a colour
    std::vector<std::uint8_t> indexOf; // by Rgb565

    // `counts`: how many pixels have each Rgb565 colour. At most 256 colours.
    Palette(const std::vector<std::uint32_t>& counts, std::size_t mostColors);
};

}
