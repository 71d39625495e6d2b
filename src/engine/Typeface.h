#pragma once
#include "engine/Drawing.h"
#include "engine/Label.h"

#include <map>

namespace engine {

// The game's typeface: a Japanese, a Korean and a Chinese face with per-character fallback, so that mixed
// text has no missing glyphs. The Chinese one is opened when the others first lack an East Asian character.
class Typeface {
public:
    struct Line {
        std::u32string letters;
        float width = 0; // in points
    };
    static constexpr float LINE_HEIGHT = 1.25f; // at font size 1

    explicit Typeface(RasterCache& cache);
    ~Typeface();

    // Renders the lines to a picture whose origin is the lower-left corner of the block.
    PicturePtr write(std::vector<Line> lines, const Font& font, Color color, HAlign align);

    // A white glyph bitmap, offset from the pen position on the baseline, y down.
    struct Glyph {
        Raster shape;
        int x, y;
    };
    // The font size in 1/18 of a pixel; the two differ when the text is stretched.
    struct Pixels {
        int width, height;
        int stroke; // in whole pixels
        auto operator<=>(const Pixels&) const = default;
    };
    const Glyph* glyph(char32_t letter, const Pixels& pixels);
    float advance(char32_t letter); // at font size 1

private:
    struct Face;
    struct Metrics {
        int face = -1; // -1: no face has this glyph
        float advance = 0;
    };
    void open(const char* path, char32_t sample);
    int faceWith(char32_t letter); // -1 if there is none
    const Metrics& metrics(char32_t letter);
    static void prepare(Face& face, const Pixels& pixels);

    RasterCache& cache_;
    std::vector<Face> faces_;
    std::unordered_map<char32_t, Metrics> metrics_;
    std::map<std::pair<char32_t, Pixels>, Glyph> glyphs_;
    size_t glyphBytes_ = 0;
    bool triedChinese_ = false;
};

}
