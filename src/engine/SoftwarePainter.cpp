/*
 * Paints pictures, boxes and convex polygons into a raster on the CPU, row by row, with pixels
 * whose colours are already multiplied by their alpha. A picture takes one of three ways: run by
 * run at its own size, stretched to an upright box, or warped with bilinear sampling for other
 * placements. Each way clips first, then hands its pixels to a Blender, which picks the mixing
 * formula once per call and mixes four pixels at a time. The ways share the scratch buffers, so a
 * painter can serve one call at a time.
 */
#include "engine/SoftwarePainter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace engine {

namespace {

// Four pixels in one SIMD register. The blending formulas below serve single pixels and quads alike, and give
// the same result for both: a repainted block must match its neighbours.
using Quad = uint32_t __attribute__((vector_size(16)));
using QuadHalves = uint16_t __attribute__((vector_size(16)));

// A pixel holds alpha in its top byte, then red, green and blue. Masking out every other byte
// leaves each channel 8 spare bits, so two channels are multiplied at once without running into
// each other.
constexpr uint32_t RED_BLUE = 0x00ff00ff, ALPHA_GREEN = 0xff00ff00, ALPHA = 0xff000000;
constexpr uint32_t HALF = 0x00800080; // rounds, so that what is opaque stays so below translucent pixels

// Multiplies the 16-bit halves pairwise.
uint32_t product(uint32_t a, uint32_t b) { return (a & 0xffff) * (b & 0xffff) | (a >> 16) * (b >> 16) << 16; }
// The casts make the compiler multiply eight 16-bit lanes. Each product must fit 16 bits, which
// holds for a channel times a factor up to 256: 255 * 256 = 65280, and still 65408 with HALF
// added.
Quad product(Quad a, Quad b) { return Quad(QuadHalves(a) * QuadHalves(b)); }

// Multiplies each channel with its own factor, 256 being 1.
template <class Pixels> Pixels scaled(Pixels pixels, Pixels redBlue, Pixels alphaGreen) {
    // Red and blue are shifted back down after the product. Alpha and green were shifted down
    // before it, so their product already lies where they belong and needs only the mask.
    return ((product(pixels & RED_BLUE, redBlue) + HALF) >> 8 & RED_BLUE) |
           ((product(pixels >> 8 & RED_BLUE, alphaGreen) + HALF) & ALPHA_GREEN);
}

// One factor for all four channels, from 0 to 256. A larger one would carry from one channel into
// the next.
uint32_t times(uint32_t pixel, uint32_t factor256) {
    return (((pixel & RED_BLUE) * factor256 + HALF) >> 8 & RED_BLUE) |
           (((pixel >> 8 & RED_BLUE) * factor256 + HALF) & ALPHA_GREEN);
}

// Puts each pixel's factor into both of its 16-bit halves, as the lane-wise product needs it there
// twice.
Quad times(Quad pixels, Quad factors256) {
    const Quad both = factors256 | factors256 << 16;
    return scaled(pixels, both, both);
}

// What is below keeps the share that alpha leaves. The extra alpha >> 7 stretches 255 to 256:
// alpha 255 gives the factor 0, alpha 128 gives 127, and alpha 0 gives 256, which leaves the
// target as it was. The plain sum can't overflow as long as no colour channel exceeds its alpha.
constexpr auto over = [](auto pixels, auto below) {
    const auto alpha = pixels >> 24;
    return pixels + times(below, 256 - alpha - (alpha >> 7));
};

// Adds the colours, stopping at 255, and keeps the alpha of what is below.
constexpr auto added = [](auto pixels, auto below) {
    const auto saturated = [](auto a, auto b) {
        const auto sum = (a & RED_BLUE) + (b & RED_BLUE);
        const auto carry = sum & 0x01000100;
        // A channel that overflowed has bit 8 set, from which the subtraction makes eight set
        // bits. For 200 + 100 = 0x12c, 0x100 - 1 = 0xff is merged in, and the mask leaves 255.
        // Without a carry, nothing changes.
        return (sum | (carry - (carry >> 8))) & RED_BLUE;
    };
    return saturated(pixels, below) | (saturated(pixels >> 8, below >> 8) << 8 & ~ALPHA) | (below & ALPHA);
};

// target[i] = mix(source[i], target[i])
template <class Mix> void mixRow(const uint32_t* source, uint32_t* target, int count, Mix mix) {
    int i = 0;
    for (; i + 4 <= count; i += 4) {
        Quad pixels, below;
        // Copied through memcpy because a row may start at an address that isn't aligned for a
        // Quad.
        std::memcpy(&pixels, source + i, sizeof pixels);
        std::memcpy(&below, target + i, sizeof below);
        below = mix(pixels, below);
        std::memcpy(target + i, &below, sizeof below);
    }
    // The last zero to three pixels go singly, so nothing is read or written beyond the row.
    for (; i < count; ++i) target[i] = mix(source[i], target[i]);
}

void fillRow(uint32_t color, uint32_t* target, int count) {
    // From ALPHA upwards the alpha byte is 255, so nothing below shows through and the row is
    // simply overwritten.
    if (color >= ALPHA) return void(std::fill_n(target, count, color));
    // The target also stands in as the source, which this mix doesn't look at. Adding the colour
    // to an empty Pixels spreads it over four pixels, or leaves it as one.
    mixRow(target, target, count,
           [color]<class Pixels>(Pixels, Pixels below) { return over(Pixels{} + color, below); });
}

// A Paint, precomputed for blending rows.
class Blender {
public:
    explicit Blender(const Paint& paint)
        : plain_(paint.plain())
        , additive_(paint.additive) {
        // Scales tint times alpha from 0..65025 to 0..256, rounded: 255 and 255 give 256, 255 and
        // 128 give 129. The tint's alpha is in every factor because the pixels are premultiplied.
        const auto factor = [&](uint32_t part) { return (part * paint.tint.a * 256 + 32512) / 65025; };
        redBlue_ = factor(paint.tint.r) << 16 | factor(paint.tint.b);
        // Alpha has no tint of its own, so 255 stands in for it and only the tint's alpha counts.
        alphaGreen_ = factor(255) << 16 | factor(paint.tint.g);
    }

    // `solid` promises that the source has no translucent pixels. An untinted row can then replace
    // the target without mixing.
    void operator()(const uint32_t* source, uint32_t* target, int count, bool solid = false) const {
        if (plain_ && solid)
            std::copy_n(source, count, target);
        else if (plain_)
            mixRow(source, target, count, over);
        else if (additive_)
            mixRow(source, target, count, tinted(added));
        else
            mixRow(source, target, count, tinted(over));
    }
    // Blends a single colour over a row.
    void operator()(uint32_t color, uint32_t* target, int count) const {
        // The tint is applied once here, and not to each pixel of the row.
        if (!plain_) color = scaled(color, redBlue_, alphaGreen_);
        if (!additive_) return fillRow(color, target, count);
        mixRow(target, target, count,
               [color]<class Pixels>(Pixels, Pixels below) { return added(Pixels{} + color, below); });
    }

private:
    // Tints each source pixel before handing it to Mix. `Mix{}` works because `over` and `added`
    // capture nothing.
    template <class Mix> struct Tinted {
        uint32_t redBlue, alphaGreen;
        template <class Pixels> Pixels operator()(Pixels pixels, Pixels below) const {
            return Mix{}(scaled<Pixels>(pixels, Pixels{} + redBlue, Pixels{} + alphaGreen), below);
        }
    };
    template <class Mix> Tinted<Mix> tinted(Mix) const { return {redBlue_, alphaGreen_}; }

    bool plain_, additive_;
    // Two factors each, in the upper and lower 16 bits, in the order that `scaled` expects.
    uint32_t redBlue_, alphaGreen_;
};

// The divisions round down, so no colour channel exceeds the alpha, as `over` needs: red 200 at
// alpha 128 becomes 25600 / 255 = 100.
uint32_t premultiplied(Color c) {
    return uint32_t(c.a) << 24 | uint32_t(c.r * c.a / 255) << 16 | uint32_t(c.g * c.a / 255) << 8 |
           uint32_t(c.b * c.a / 255);
}

// Bilinear sampling between a pixel, its right neighbour and the two below, in 1/256 of a pixel.
uint32_t sample(const uint32_t* pixel, int pitch, uint32_t shareX, uint32_t shareY) {
    // Reads one pixel to the right and one row down, so the caller must keep both within its
    // buffer.
    const uint32_t a = pixel[0], b = pixel[1], c = pixel[pitch], d = pixel[pitch + 1];
    if (a == b && a == c && a == d) return a;
    constexpr uint64_t CHANNELS = 0x00ff00ff00ff00ff; // with room to multiply them all at once
    // Moves the four bytes into 16-bit lanes of their own: blue, red, green, alpha from the
    // bottom. Line by line, `mean | mean >> 24` below undoes this.
    const auto spread = [](uint64_t p) { return (p | p << 24) & CHANNELS; };
    const uint32_t both = shareX * shareY >> 8;
    // The four weights add up to 256, so a lane can't overflow. With shareX 128 and shareY 64,
    // `both` is 32 and the weights are 96, 96, 32 and 32.
    const uint64_t sum = spread(a) * (256 - shareX - shareY + both) + spread(b) * (shareX - both) +
                         spread(c) * (shareY - both) + spread(d) * both;
    const uint64_t mean = sum >> 8 & CHANNELS;
    return uint32_t(mean | mean >> 24);
}

// The whole numbers x of a range at which low <= rise * x + start < high, or some more at either end.
std::pair<int, int> columnsWhere(float rise, float start, float low, float high, std::pair<int, int> range) {
    // Hardly any change along the row: the division would blow up, so the whole range is kept and
    // the caller sorts it out.
    if (std::abs(rise) < 1e-6f) return range;
    const auto [first, last] = std::minmax({(low - start) / rise, (high - start) / rise});
    const auto within = [&](float x) { return int(std::clamp(x, float(range.first), float(range.second))); };
    // Widened against float rounding; the second value is an exclusive end. A rise of 0.5 from -3,
    // between 0 and 10, holds for x from 6 to 26 and gives 5 and 28.
    return {within(std::floor(first) - 1), within(std::ceil(last) + 2)};
}

// A polygon's edge as a signed distance, positive inside, which gives the anti-aliasing coverage.
struct Edge {
    float x, y, away;

    // Measured at the pixel's centre. A centre right on the edge gives 0.5; half a pixel inside
    // gives 1 and half a pixel outside 0. The result isn't clamped.
    float coverAt(int column, int line) const {
        return x * (float(column) + 0.5f) + y * (float(line) + 0.5f) + away + 0.5f;
    }
};

std::vector<Edge> edgesOf(std::span<const Point> convex) {
    std::vector<Edge> edges;
    float area = 0;
    for (size_t i = 0; i < convex.size(); ++i) {
        const Point a = convex[i], b = convex[(i + 1) % convex.size()];
        area += a.x * b.y - b.x * a.y;
        const float length = (b - a).length();
        // A repeated point has no direction, and dividing by its length would spoil the coverage.
        if (length == 0) continue;
        edges.push_back({(a.y - b.y) / length, (b.x - a.x) / length, (a.x * b.y - b.x * a.y) / length});
    }
    // The sign of the area tells which way round the points go. Turning all edges keeps "inside"
    // positive for both directions.
    if (area < 0) {
        for (Edge& e : edges) e = {-e.x, -e.y, -e.away};
    }
    return edges;
}

}

// The target is held by reference and must outlive the painter. One row of samples suffices
// because everything is clipped to the target's width.
SoftwarePainter::SoftwarePainter(Raster& target)
    : target_(target)
    , clip_{0, 0, target.width(), target.height()}
    , samples_(size_t(target.width())) {}

void SoftwarePainter::clip(const PixelBox& box) {
    // Cutting to the target here lets the drawing methods write to its rows without checking
    // bounds themselves.
    clip_ = box.cut({0, 0, target_.width(), target_.height()});
}

void SoftwarePainter::copy(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    // Empty when the placement fits no upright box, as the warp is then needed. Otherwise a
    // negative `a` means that the columns run from right to left.
    const std::optional<PixelBox> to = alignedBox(part, place);
    if (!to) return warp(raster, part, place, paint);
    const bool mirrored = place.a < 0;
    if (to->width == part.width && to->height == part.height) return blit(raster, part, *to, mirrored, paint);
    stretch(raster, part, *to, mirrored, paint);
}

// Works on runs as the raster reports them, so one-coloured and solid stretches skip most of the
// work.
void SoftwarePainter::blit(const Raster& raster, const PixelBox& part, const PixelBox& to, bool mirrored,
                           const Paint& paint) {
    const PixelBox seen = to.cut(clip_);
    // The raster's columns that are seen.
    const int first = part.x + (mirrored ? to.right() - seen.right() : seen.x - to.x);
    // When mirrored, the columns cut off on the right are the raster's first ones. With ten
    // columns placed at 100 and only 100 to 105 visible, `first` is 4 and `end` is 10.
    const int end = first + seen.width;
    const Blender blend(paint);
    for (int line = seen.y; line < seen.bottom(); ++line) {
        uint32_t* const target = target_.row(line) + seen.x;
        const auto draw = [&](int from, int upTo, const uint32_t* pixels, Raster::Run run) {
            // Mirrored, a run's last column lands leftmost: with `end` 10, the run from 8 up to 10
            // starts at the first visible pixel.
            uint32_t* const at = target + (mirrored ? end - upTo : from - first);
            if (run.oneColor) return blend(*pixels, at, upTo - from);
            if (mirrored) {
                // The raster is const, so the run is turned round in the scratch row.
                std::reverse_copy(pixels, pixels + (upTo - from), samples_.data());
                pixels = samples_.data();
            }
            blend(pixels, at, upTo - from, run.solid);
        };
        raster.eachRun(line - to.y + part.y, first, end, draw);
    }
}

// Takes the nearest pixel, without smoothing, in steps of 1/65536 of a pixel.
void SoftwarePainter::stretch(const Raster& raster, const PixelBox& part, const PixelBox& to, bool mirrored,
                              const Paint& paint) {
    const PixelBox seen = to.cut(clip_);
    if (seen.empty()) return;
    // Safe to divide, since a box with a visible part is not empty. The steps round down, so the
    // last sample stays within the part.
    const int64_t stepX = (int64_t(part.width) << 16) / to.width,
                  stepY = (int64_t(part.height) << 16) / to.height;
    const Blender blend(paint);
    unpacked_.resize(size_t(part.width));
    int sampled = -1; // the row that `samples_` holds
    for (int line = seen.y; line < seen.bottom(); ++line) {
        const int row = part.y + int(((line - to.y) * stepY + stepY / 2) >> 16);
        // Enlarging shows the same row on several lines; it is unpacked and resampled just once.
        if (std::exchange(sampled, row) != row) {
            raster.unpack(row, part.x, part.right(), unpacked_.data());
            // Turning the row round first lets the same sampling loop serve both directions.
            if (mirrored) std::ranges::reverse(unpacked_);
            // Starts at the middle of the first visible pixel. Ten columns stretched to twenty
            // step by 32768 from 16384, and so read columns 0, 0, 1, 1 and so on.
            int64_t at = (seen.x - to.x) * stepX + stepX / 2;
            for (int i = 0; i < seen.width; ++i, at += stepX)
                samples_[size_t(i)] = unpacked_[size_t(at >> 16)];
        }
        blend(samples_.data(), target_.row(line) + seen.x, seen.width);
    }
}

// Goes backwards: each target pixel's centre is taken through the inverse transform into the part,
// and sampled there.
void SoftwarePainter::warp(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    const PixelBox seen = warpedBox(part, place).cut(clip_);
    if (seen.empty()) return;
    const Transform back = place.inverse();
    const float steepness = std::abs(back.a) + std::abs(back.b) + std::abs(back.c) + std::abs(back.d);
    // Written as a negated comparison so that NaN is turned away too.
    if (steepness == 0 || !(steepness < 1e6f)) return; // too thin to be seen, as in the middle of a flip
    const Blender blend(paint);
    // Extends half a pixel beyond the raster's edge, for anti-aliasing.
    const auto low = [](int from) { return from == 0 ? -0.5f : 0.f; };
    // A side inside the raster ends exactly at the part's border, so that neighbouring parts meet
    // without overlapping. Ten columns that are the whole raster span -0.5 to 10.5, ten from its
    // middle 0 to 10.
    const float left = low(part.x), top = low(part.y);
    const float right = part.width + (part.right() == raster.width() ? 0.5f : 0.f);
    const float bottom = part.height + (part.bottom() == raster.height() ? 0.5f : 0.f);

    // The rows that are seen, and a transparent pixel around the raster.
    const Rect source =
        back.bounds({{float(seen.x), float(seen.y)}, {float(seen.width), float(seen.height)}});
    // `bottom()` serves as the smaller y here and `top()` as the larger. The spare rows leave room
    // for rounding and for the row below that `sample` reads.
    const int firstRow = std::max(part.y + int(std::floor(std::max(source.bottom(), top))) - 2, -1);
    const int endRow = std::min(part.y + int(std::ceil(std::min(source.top(), bottom))), raster.height()) + 2;
    // One column before the part and two after it, so that `sample` finds a right neighbour at the
    // last position too.
    const int firstColumn = part.x - 1, pitch = part.width + 3;
    if (firstRow >= endRow) return;
    unpacked_.resize(size_t(pitch) * size_t(endRow - firstRow));
    for (int row = firstRow; row < endRow; ++row)
        raster.unpack(row, firstColumn, firstColumn + pitch,
                      unpacked_.data() + size_t(row - firstRow) * size_t(pitch));

    // In 1/2^24 of a pixel, from the first one that is unpacked. The same whole numbers say which pixels are
    // inside and which are read: rounded apart, they would have a tiny picture read beyond its edge.
    const auto fixed = [](float pixels) { return int64_t(pixels * float(1 << 24)); };
    const auto whole = [](int pixels) { return int64_t(pixels) << 24; };
    const int64_t stepAcross = fixed(back.a), stepDown = fixed(back.b);
    const int64_t firstAcross = fixed(left + 0.5f), endAcross = fixed(right + 0.5f);
    // Turns a row of the part into a row of the buffer. Together with the 0.5 added to positions,
    // it makes the centre of the part's first pixel hit that pixel exactly.
    const int64_t above = whole(part.y - 1 - firstRow);
    const int64_t firstDown = std::max<int64_t>(fixed(top + 0.5f) + above, 0);
    // Stops one row before the buffer's end, because `sample` also reads the row below.
    const int64_t endDown = std::min(fixed(bottom + 0.5f) + above, whole(endRow - firstRow - 1));
    for (int line = seen.y; line < seen.bottom(); ++line) {
        const Point start = back * Point{0.5f, float(line) + 0.5f};
        const int64_t startAcross = fixed(start.x + 0.5f), startDown = fixed(start.y + 0.5f) + above;
        const auto inside = [&](int x) {
            const int64_t across = startAcross + x * stepAcross, down = startDown + x * stepDown;
            return across >= firstAcross && across < endAcross && down >= firstDown && down < endDown;
        };
        // Floats only narrow the columns down. The whole numbers of `inside` then trim both ends;
        // that is enough, as positions move evenly along the row and those inside are contiguous.
        std::pair<int, int> columns{seen.x, seen.right()};
        columns = columnsWhere(back.a, start.x, left, right, columns);
        columns = columnsWhere(back.b, start.y, top, bottom, columns);
        auto [from, end] = columns;
        while (from < end && !inside(from)) ++from;
        while (from < end && !inside(end - 1)) --end;
        // Whole-number steps add up without error, so the loop visits just the positions that
        // `inside` has checked.
        int64_t across = startAcross + from * stepAcross, down = startDown + from * stepDown;
        for (int i = 0; i < end - from; ++i, across += stepAcross, down += stepDown)
            samples_[size_t(i)] = sample(unpacked_.data() + (down >> 24) * pitch + (across >> 24), pitch,
                                         uint32_t(across >> 16 & 255), uint32_t(down >> 16 & 255));
        blend(samples_.data(), target_.row(line) + from, end - from);
    }
}

void SoftwarePainter::fill(const PixelBox& box, Color color) {
    const PixelBox seen = box.cut(clip_);
    if (seen.empty()) return;
    const uint32_t pixel = premultiplied(color);
    for (int line = seen.y; line < seen.bottom(); ++line)
        fillRow(pixel, target_.row(line) + seen.x, seen.width);
}

// The points must form a convex outline, in either direction. Fewer than three enclose nothing.
void SoftwarePainter::fill(std::span<const Point> convex, Color color) {
    if (convex.size() < 3) return;
    const std::vector<Edge> edges = edgesOf(convex);
    const PixelBox seen = boxAround(convex).cut(clip_);
    const uint32_t pixel = premultiplied(color);
    for (int line = seen.y; line < seen.bottom(); ++line) {
        uint32_t* target = target_.row(line);
        // Returns false, and leaves the pixel alone, when it is fully inside.
        const auto paintEdge = [&](int x) {
            float cover = 1;
            // The nearest edge decides the coverage.
            for (const Edge& edge : edges) cover = std::min(cover, edge.coverAt(x, line));
            // A centre 0.2 pixels inside its nearest edge has the cover 0.7, which scales the
            // colour by 179/256.
            if (cover > 0 && cover < 1) target[x] = over(times(pixel, uint32_t(cover * 256)), target[x]);
            return cover < 1;
        };
        // Works inwards from both ends until a pixel is fully covered; in a convex shape, so is
        // all between. A row without such a pixel is used up by the first loop, so none is blended
        // twice.
        int from = seen.x, to = seen.right();
        while (from < to && paintEdge(from)) ++from;
        while (from < to && paintEdge(to - 1)) --to;
        if (from < to) fillRow(pixel, target + from, to - from);
    }
}

}
