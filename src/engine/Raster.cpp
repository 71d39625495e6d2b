/*
 * Packs a bitmap into runs of visible pixels and reads it back. Rows go through packRows from top
 * to bottom, in one call or several; then finishPacking runs once and derives the bands and the
 * solid core from the packed data. From then on pixels_ is no longer a grid, so readers go through
 * eachRun.
 */
#include "engine/Raster.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <utility>

namespace engine {

Raster::Raster(int width, int height)
    : width_(width)
    , height_(height)
    , pixels_(size_t(width) * height) {}

// Converts the picture in bands that fit into the processor's cache: a second copy of a large picture would
// cost more than drawing it.
Raster::Raster(SDL_Surface& surface)
    : width_(surface.w)
    , height_(surface.h) {
    constexpr auto FORMAT = SDL_PIXELFORMAT_ARGB8888;
    std::vector<uint32_t> band(size_t(width_) * BAND);
    for (int y = 0; y < height_; y += BAND) {
        const int rows = std::min(BAND, height_ - y), pitch = width_ * 4;
        const auto* from = static_cast<const uint8_t*>(surface.pixels) + size_t(y) * size_t(surface.pitch);
        SDL_ConvertPixels(width_, rows, surface.format->format, from, surface.pitch, FORMAT, band.data(),
                          pitch);
        // Turns each pixel of zero alpha into plain 0, whatever its colour was; pack skips only
        // those.
        SDL_PremultiplyAlpha(width_, rows, FORMAT, band.data(), pitch, FORMAT, band.data(), pitch);
        packRows(band.data(), rows);
    }
    finishPacking();
}

void Raster::seal() {
    if (serial_ != 0) return;
    // Packing appends to pixels_ while it reads the grid, so the grid has to move out first.
    const std::vector<uint32_t> all = std::exchange(pixels_, {});
    packRows(all.data(), height_);
    finishPacking();
}

void Raster::packRows(const uint32_t* pixels, int rows) {
    for (int y = 0; y < rows; ++y) {
        for (int x = 0; x < width_; x += PIECE) {
            pieces_.push_back({uint32_t(runs_.size()), uint32_t(pixels_.size())});
            pack(pixels + size_t(y) * width_, x, std::min(x + PIECE, width_));
        }
    }
}

void Raster::finishPacking() {
    // A piece ends where the next one starts, so the last needs a successor. findBands and
    // findSolidCore read it too, which is why it comes before them.
    pieces_.push_back({uint32_t(runs_.size()), uint32_t(pixels_.size())});
    pixels_.shrink_to_fit();
    runs_.shrink_to_fit();
    findBands();
    solidCore_ = findSolidCore();
    static std::atomic<uint64_t> sealed = 0; // some are made on another thread
    serial_ = ++sealed;
}

// Of 3 transparent, 5 red and 20 blue opaque pixels, the first are skipped, the red become run 3
// to 8 with five pixels, and the blue run 8 to 28 with one.
void Raster::pack(const uint32_t* row, int from, int to) {
    constexpr int WORTH_A_RUN = 12; // fewer pixels of one colour are copied faster than filled
    const auto isSolid = [&](int x) { return row[x] >> 24 == 255; };
    const auto endOfColor = [&](int x) {
        const uint32_t color = row[x];
        while (x < to && row[x] == color) ++x;
        return x;
    };
    for (int x = from, end; x < to; x = end) {
        end = endOfColor(x);
        if (row[x] == 0) continue;
        const bool oneColor = end - x >= WORTH_A_RUN;
        // Short stretches of colour join into one run, but opaque and translucent pixels never do,
        // so that `solid` holds for the whole run.
        while (!oneColor && end < to && row[end] != 0 && isSolid(end) == isSolid(x)) {
            const int next = endOfColor(end);
            if (next - end >= WORTH_A_RUN) break;
            end = next;
        }
        runs_.push_back({uint32_t(x), uint32_t(end), isSolid(x), oneColor});
        pixels_.insert(pixels_.end(), row + x, row + (oneColor ? x + 1 : end));
    }
}

void Raster::findBands() {
    for (int y = 0; y < height_; ++y) {
        // Starts inside out, so that the first run sets both ends and a transparent band doesn't
        // widen the union in seenIn.
        if (y % BAND == 0) bands_.push_back({width_, 0});
        const size_t first = size_t(y) * size_t(piecesInRow());
        const uint32_t from = pieces_[first].run, end = pieces_[first + size_t(piecesInRow())].run;
        if (from == end) continue;
        bands_.back().from = std::min(bands_.back().from, int(runs_[from].from));
        bands_.back().to = std::max(bands_.back().to, int(runs_[end - 1].to));
    }
}

void Raster::unpack(int y, int from, int to, uint32_t* out) const {
    std::fill(out, out + (to - from), 0);
    if (y < 0 || y >= height_) return;
    eachRun(y, from, to, [&](int first, int end, const uint32_t* pixels, Run run) {
        if (run.oneColor)
            std::fill(out + (first - from), out + (end - from), *pixels);
        else
            std::copy(pixels, pixels + (end - first), out + (first - from));
    });
}

// The solid run through the middle, extended up and down for as long as the rows are about as solid.
PixelBox Raster::findSolidCore() const {
    const int middle = width_ / 2;
    int left = 0, right = width_;
    // Narrows the core to what is solid in a row too, unless that takes more than an eighth of it.
    const auto take = [&](int y, int atLeast) {
        int from = 0, to = 0; // of solid runs that touch each other
        eachRun(y, left, right, [&](int first, int end, const uint32_t*, Run run) {
            // A gap before the middle starts afresh, one beyond it ends the stretch: with the
            // middle at 50, solid runs 10 to 40, 45 to 70, 70 to 80 and 85 to 100 give 45 to 80.
            if (!run.solid || (first != to && to > middle)) return;
            if (first != to) from = first;
            to = end;
        });
        if (from > middle || to <= middle || to - from < atLeast) return false;
        left = from;
        right = to;
        return true;
    };
    int top = height_ / 2, bottom = top + 1;
    if (height_ == 0 || !take(top, 1)) return {};
    // Measured once, from the middle row, so that many small losses can't add up: a core 80 wide
    // never gets narrower than 71.
    const int atLeast = (right - left) * 7 / 8 + 1;
    while (top > 0 && take(top - 1, atLeast)) --top;
    while (bottom < height_ && take(bottom, atLeast)) ++bottom;
    return {left, top, right - left, bottom - top};
}

// The rows have to lie within the raster. Rows 20 to 39 take in bands 1 and 2, which cover rows 16
// to 47, so the box may be wider than needed.
PixelBox Raster::seenIn(int fromRow, int toRow) const {
    Band all{width_, 0};
    for (int i = fromRow / BAND; i * BAND < toRow; ++i)
        all = {std::min(all.from, bands_[size_t(i)].from), std::max(all.to, bands_[size_t(i)].to)};
    return {all.from, fromRow, std::max(all.to - all.from, 0), toRow - fromRow};
}

size_t Raster::bytes() const {
    return pixels_.size() * sizeof(uint32_t) + runs_.size() * sizeof(Run) + pieces_.size() * sizeof(Piece) +
           bands_.size() * sizeof(Band);
}

}
