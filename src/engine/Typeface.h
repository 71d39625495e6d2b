#pragma once
#include "engine/Drawing.h"
#include "engine/Label.h"

#include <map>

typedef struct _TTF_Font TTF_Font;

namespace engine {

// The letters of the game: a Japanese and a Korean face, picked letter by letter, so that a mixed line never
// shows an empty box.
class Typeface {
public:
    struct Line {
        std::u32string letters;
        float width = 0; // in points
    };
    static constexpr float LINE_HEIGHT = 1.25f; // for letters of size 1

    explicit Typeface(const RasterTime& time);
    ~Typeface();

    // The lines as a picture, drawn with the lower-left corner of the whole block where the canvas stands.
    PicturePtr write(std::vector<Line> lines, const Letters& letters, Color color, HAlign align);

    // A letter's shape in white, placed from the pen on the base line, y down.
    struct Glyph {
        Raster shape;
        int x, y;
    };
    // The size of letters of size 1, in 1/18 of a pixel; the two differ when the screen is stretched.
    struct Pixels {
        int width, height;
        int stroke; // in whole pixels
        auto operator<=>(const Pixels&) const = default;
    };
    const Glyph* glyph(char32_t letter, const Pixels& pixels);
    float advance(char32_t letter); // for letters of size 1

private:
    struct Face {
        TTF_Font* font = nullptr;
        Pixels now{};
    };
    struct Known {
        int face = -1; // none has this letter
        float advance = 0;
    };
    void open(const char* path, char32_t sample);
    const Known& known(char32_t letter);
    static void prepare(Face& face, const Pixels& pixels);

    const RasterTime& time_;
    std::vector<Face> faces_;
    std::unordered_map<char32_t, Known> known_;
    std::map<std::pair<char32_t, Pixels>, Glyph> glyphs_;
};

}
