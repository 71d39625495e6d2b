/*
 * Turns lines of text into pictures, with glyphs that SDL_ttf renders on demand. Typeface::write
 * only wraps the lines in a Drawing; when that is rasterised at some scale, it asks the typeface
 * for each letter's bitmap and advance. Both go through metrics(), which picks the first face that
 * has the letter and remembers the answer. All uses of a face share its one current size, so
 * prepare() has to run before SDL_ttf measures or renders.
 */
#include "engine/Typeface.h"

#include "common/Log.h"
#include "engine/SoftwarePainter.h"

#include <SDL_ttf.h>

#include <fcntl.h>
#include <filesystem>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {

namespace {

constexpr auto JAPANESE = "/usr/share/fonts/opentype/mplus/Mplus2-Bold.otf";
constexpr auto KOREAN = "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf";
constexpr auto CHINESE = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int PIXEL_PARTS = 18; // SDL_ttf takes integer points and dpi: 4 points at 18 dpi are one pixel
constexpr float MIDDLE = 0.38f; // from the baseline up to the middle of the line, at font size 1
constexpr char32_t FIRST_CJK = 0x2e80;
constexpr size_t GLYPH_MEMORY = size_t(4) << 20; // bytes

// A block of lines as a picture, measured in points and rendered once the scale is known. It keeps
// a reference to the typeface, which therefore has to outlive it.
class Writing : public Drawing {
public:
    Writing(RasterCache& cache, Typeface& typeface, std::vector<Typeface::Line> lines, const Font& font,
            Color color, HAlign align)
        : Drawing(cache)
        , typeface_(typeface)
        , lines_(std::move(lines))
        , font_(font)
        , color_(color)
        , align_(align) {
        for (const Typeface::Line& line : lines_) width_ = std::max(width_, line.width);
        const float margin = font.stroke + font.size / 4;
        corner_ = {-margin, -margin};
        size_ = {width_ + 2 * margin, font.size * Typeface::LINE_HEIGHT * float(lines_.size()) + 2 * margin};
    }

protected:
    Raster rasterise(float scaleX, float scaleY) const override {
        Raster raster(int(std::ceil(size_.width * scaleX)), int(std::ceil(size_.height * scaleY)));
        SoftwarePainter painter(raster);
        const int stroke = font_.stroke > 0 ? std::max(1, int(std::lround(font_.stroke * scaleY))) : 0;
        // All outlines come first, or the stroke of a letter would cover the fill of the one
        // before it.
        if (stroke > 0) write(painter, scaleX, scaleY, stroke, font_.strokeColor);
        write(painter, scaleX, scaleY, 0, color_);
        return raster;
    }

private:
    void write(Painter& painter, float scaleX, float scaleY, int stroke, Color color) const {
        const Typeface::Pixels pixels{int(std::lround(font_.size * scaleX * PIXEL_PARTS)),
                                      int(std::lround(font_.size * scaleY * PIXEL_PARTS)), stroke};
        float middle = -corner_.y + font_.size * Typeface::LINE_HEIGHT / 2;
        for (const Typeface::Line& line : lines_) {
            const float free = width_ - line.width;
            float pen = -corner_.x + (align_ == HAlign::LEFT     ? 0
                                      : align_ == HAlign::CENTER ? free / 2
                                                                 : free);
            // Raster y points down, so the baseline lies below the middle. Rounding it to a whole
            // pixel puts all letters of the line on the same row.
            const float base = std::round((middle + font_.size * MIDDLE) * scaleY);
            for (const char32_t letter : line.letters) {
                if (const Typeface::Glyph* glyph = typeface_.glyph(letter, pixels)) {
                    const Raster& shape = glyph->shape;
                    painter.copy(
                        shape, {0, 0, shape.width(), shape.height()},
                        {1, 0, 0, 1, std::round(pen * scaleX) + float(glyph->x), base + float(glyph->y)},
                        {color});
                }
                // The pen stays in unrounded points and only each glyph's position is rounded, so
                // errors don't add up along the line. Letters without a bitmap, such as a space,
                // still take up their advance.
                pen += typeface_.advance(letter) * font_.size;
            }
            middle += font_.size * Typeface::LINE_HEIGHT;
        }
    }

    Typeface& typeface_;
    std::vector<Typeface::Line> lines_;
    Font font_;
    Color color_;
    HAlign align_;
    float width_ = 0;
};

using Content = std::shared_ptr<void>;

// Mapped into memory: read as a stream, a font costs several system calls for every glyph.
std::pair<TTF_Font*, Content> openFont(const char* path) {
    const int file = ::open(path, O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    const auto size = static_cast<size_t>(lseek(file, 0, SEEK_END));
    void* bytes = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    if (bytes == MAP_FAILED) return {};
    // Unmaps the bytes with the last owner. SDL_ttf frees only its stream, not the memory below
    // it, so the content must be kept for as long as the font is open.
    Content content(bytes, [size](void* it) { munmap(it, size); });
    return {TTF_OpenFontRW(SDL_RWFromConstMem(bytes, static_cast<int>(size)), 1, 4), content};
}

// The first system font that has this glyph.
TTF_Font* anyFontWith(char32_t letter) {
    std::error_code unreadable;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("/usr/share/fonts", unreadable)) {
        const auto ending = entry.path().extension();
        if (ending != ".ttf" && ending != ".otf" && ending != ".ttc") continue;
        TTF_Font* font = TTF_OpenFont(entry.path().c_str(), 4);
        if (font && TTF_GlyphIsProvided32(font, letter)) return font;
        if (font) TTF_CloseFont(font);
    }
    return nullptr;
}

}

struct Typeface::Face {
    TTF_Font* font = nullptr;
    Content content; // what the font reads, until it is closed
    Pixels now{};
};

Typeface::Typeface(RasterCache& cache)
    : cache_(cache) {
    TTF_Init();
    open(JAPANESE, U'あ');
    open(KOREAN, U'가');
}

Typeface::~Typeface() {
    // The fonts go before the library and before their mapped bytes, which are released with
    // faces_ after this body.
    for (const Face& face : faces_) TTF_CloseFont(face.font);
    TTF_Quit();
}

void Typeface::open(const char* path, char32_t sample) {
    auto [font, content] = openFont(path);
    if (!font) {
        common::log(std::string("no font ") + path +
                    " (packages fonts-mplus, fonts-nanum, fonts-wqy-microhei): another one stands in");
        font = anyFontWith(sample);
        if (!font) font = anyFontWith('A');
    }
    if (!font) return;
    TTF_SetFontHinting(font, TTF_HINTING_NONE);
    faces_.push_back({font, content});
}

int Typeface::faceWith(char32_t letter) {
    for (size_t i = 0; i < faces_.size(); ++i) {
        if (TTF_GlyphIsProvided32(faces_[i].font, letter)) return int(i);
    }
    // The flag is set before the retry below, so the call recurses at most once, and a missing
    // Chinese font is searched for only once.
    if (letter < FIRST_CJK || std::exchange(triedChinese_, true)) return -1;
    open(CHINESE, U'们');
    return faceWith(letter);
}

const Typeface::Metrics& Typeface::metrics(char32_t letter) {
    // A letter that no face has stays in the map with face -1 and advance 0, so the search isn't
    // repeated.
    const auto [place, isNew] = metrics_.try_emplace(letter);
    if (!isNew) return place->second;
    const int number = faceWith(letter);
    if (number < 0) return place->second;
    Face& face = faces_[size_t(number)];
    constexpr int PRECISE = 200;
    prepare(face, {PRECISE * PIXEL_PARTS, PRECISE * PIXEL_PARTS, 0});
    int advance = 0;
    TTF_GlyphMetrics32(face.font, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    // Advances come in whole pixels, so a large size makes them precise: 113 pixels at size 200
    // give 0.565.
    place->second = {number, float(advance) / PRECISE};
    return place->second;
}

float Typeface::advance(char32_t letter) { return metrics(letter).advance; }

void Typeface::prepare(Face& face, const Pixels& pixels) {
    if (face.now == pixels) return;
    face.now = pixels;
    TTF_SetFontOutline(face.font, pixels.stroke);
    TTF_SetFontSizeDPI(face.font, 4, unsigned(std::max(1, pixels.width)),
                       unsigned(std::max(1, pixels.height)));
}

// Null for a space, a letter no face has or a failed rendering. The pointer holds only until a
// later call that clears the cache, so use it before asking for the next glyph.
const Typeface::Glyph* Typeface::glyph(char32_t letter, const Pixels& pixels) {
    const std::pair key{letter, pixels};
    if (const auto place = glyphs_.find(key); place != glyphs_.end()) return &place->second;
    const int number = metrics(letter).face;
    if (number < 0 || letter == ' ') return nullptr;
    Face& face = faces_[size_t(number)];
    prepare(face, pixels);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(face.font, letter, {255, 255, 255, 255});
    if (!surface) return nullptr;
    int left = 0;
    // Only a negative bearing shifts the bitmap: left = -2 with a stroke of 3 gives x = -5, left =
    // 4 gives -3.
    TTF_GlyphMetrics32(face.font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    // The whole cache is dropped once it has outgrown the limit, before the new glyph goes in, so
    // the returned one survives.
    if (glyphBytes_ > GLYPH_MEMORY) {
        glyphs_.clear();
        glyphBytes_ = 0;
    }
    // The ascent of outlined glyphs counts the stroke twice.
    Glyph glyph{Raster(*surface), std::min(0, left) - pixels.stroke,
                pixels.stroke - TTF_FontAscent(face.font)};
    SDL_FreeSurface(surface);
    glyphBytes_ += glyph.shape.bytes();
    return &glyphs_.emplace(key, std::move(glyph)).first->second;
}

PicturePtr Typeface::write(std::vector<Line> lines, const Font& font, Color color, HAlign align) {
    return std::make_shared<Writing>(cache_, *this, std::move(lines), font, color, align);
}

}
