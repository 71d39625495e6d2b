#pragma once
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

// A bitmap: premultiplied ARGB, top row first. Sealing ends its making and packs it: of each row it keeps the
// runs that aren't transparent, and of a run in one colour a single pixel. Drawn art consists mostly of such
// runs, so it takes a fraction of the memory and is quicker to draw.
class Raster {
public:
    struct Run {
        uint32_t from : 15, to : 15;
        uint32_t solid : 1;    // opaque throughout
        uint32_t oneColor : 1; // only its first pixel is kept
    };

    Raster(int width, int height);
    explicit Raster(SDL_Surface& surface); // of any format without a palette; sealed at once

    int width() const { return width_; }
    int height() const { return height_; }
    // The pixels of a row; not once the raster is sealed.
    uint32_t* row(int y) { return pixels_.data() + size_t(y) * width_; }
    const uint32_t* row(int y) const { return pixels_.data() + size_t(y) * width_; }
    void seal();

    // Calls f(from, to, pixels, run) for what isn't transparent between two columns of a sealed raster's row.
    template <class F> void eachRun(int y, int from, int to, F f) const {
        from = std::max(from, 0);
        to = std::min(to, width_);
        for (int piece = from / PIECE; piece * PIECE < to; ++piece) {
            const Piece* start = &pieces_[size_t(y) * size_t(piecesInRow()) + size_t(piece)];
            const uint32_t* pixels = pixels_.data() + start[0].pixel;
            for (uint32_t i = start[0].run; i < start[1].run; ++i) {
                const Run run = runs_[i];
                const int begin = int(run.from), end = int(run.to);
                if (begin >= to) return;
                if (end > from) {
                    const int first = std::max(begin, from);
                    f(first, std::min(end, to), run.oneColor ? pixels : pixels + (first - begin), run);
                }
                pixels += run.oneColor ? 1 : end - begin;
            }
        }
    }
    // Writes a row's pixels between two columns. Beyond its ends all is transparent.
    void unpack(int y, int from, int to, uint32_t* pixels) const;
    const PixelBox& solidCore() const { return solidCore_; } // an opaque box around the middle, or empty
    // The box around what isn't transparent in some rows, or a larger one.
    PixelBox seenIn(int fromRow, int toRow) const;
    uint64_t serial() const { return serial_; } // unique among sealed rasters
    size_t bytes() const;

private:
    // Rows are packed in pieces, so that a part in the middle of a wide one is found at once.
    static constexpr int PIECE = 256; // columns
    struct Piece {
        uint32_t run, pixel; // the indexes of its first run and pixel
    };
    // The columns outside which a band of rows is transparent.
    static constexpr int BAND = 16; // rows
    struct Band {
        int from, to;
    };
    int piecesInRow() const { return (width_ + PIECE - 1) / PIECE; }
    void packRows(const uint32_t* pixels, int rows);
    void pack(const uint32_t* row, int from, int to);
    void finishPacking();
    void findBands();
    PixelBox findSolidCore() const;

    int width_, height_;
    uint64_t serial_ = 0;
    PixelBox solidCore_;
    std::vector<uint32_t> pixels_;
    std::vector<Run> runs_;
    std::vector<Piece> pieces_; // of all rows, and one for the end
    std::vector<Band> bands_;
};

}
