#include "engine/SoftwarePainter.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Multiplies all four channels at once, two in each half.
uint32_t times(uint32_t pixel, uint32_t factor256) {
    const uint32_t redBlue = ((pixel & 0xff00ff) * factor256 >> 8) & 0xff00ff;
    const uint32_t alphaGreen = ((pixel >> 8) & 0xff00ff) * factor256 & 0xff00ff00;
    return redBlue | alphaGreen;
}

uint32_t over(uint32_t pixel, uint32_t below) {
    const uint32_t alpha = pixel >> 24;
    return pixel + times(below, 256 - alpha - (alpha >> 7));
}

uint32_t added(uint32_t pixel, uint32_t below) {
    uint32_t sum = below & 0xff000000;
    for (const int shift : {0, 8, 16})
        sum |= std::min(255u, (pixel >> shift & 255) + (below >> shift & 255)) << shift;
    return sum;
}

// A Paint, precomputed for per-pixel blending.
class Mixer {
public:
    explicit Mixer(const Paint& paint)
        : additive_(paint.additive)
        , white_(paint.tint.r == 255 && paint.tint.g == 255 && paint.tint.b == 255) {
        const auto factor = [&](uint32_t part) { return (part * paint.tint.a * 256 + 32512) / 65025; };
        alpha_ = factor(255);
        red_ = factor(paint.tint.r);
        green_ = factor(paint.tint.g);
        blue_ = factor(paint.tint.b);
    }

    uint32_t operator()(uint32_t pixel, uint32_t below) const {
        if (pixel == 0) return below;
        if (white_) {
            pixel = times(pixel, alpha_);
        } else {
            pixel = ((pixel >> 24) * alpha_ >> 8) << 24 | ((pixel >> 16 & 255) * red_ >> 8) << 16 |
                    ((pixel >> 8 & 255) * green_ >> 8) << 8 | ((pixel & 255) * blue_ >> 8);
        }
        return additive_ ? added(pixel, below) : over(pixel, below);
    }

private:
    bool additive_, white_;
    uint32_t alpha_, red_, green_, blue_;
};

uint32_t between(uint32_t a, uint32_t b, uint32_t share256) {
    return times(a, 256 - share256) + times(b, share256);
}

// Bilinear sampling at coordinates in 1/256 of a pixel; transparent outside the raster.
uint32_t sample(const Raster& raster, int x, int y) {
    const int column = x >> 8, line = y >> 8;
    const auto pixel = [&](int px, int py) {
        const bool inside =
            unsigned(px) < unsigned(raster.width()) && unsigned(py) < unsigned(raster.height());
        return inside ? raster.row(py)[px] : 0u;
    };
    const uint32_t upper = between(pixel(column, line), pixel(column + 1, line), x & 255);
    const uint32_t lower = between(pixel(column, line + 1), pixel(column + 1, line + 1), x & 255);
    return between(upper, lower, y & 255);
}

PixelBox around(const Rect& r) {
    const int left = int(std::floor(r.left())), top = int(std::floor(r.bottom()));
    return {left, top, int(std::ceil(r.right())) - left, int(std::ceil(r.top())) - top};
}

}

SoftwarePainter::SoftwarePainter(Raster& target)
    : target_(target)
    , clip_{0, 0, target.width(), target.height()} {}

void SoftwarePainter::clip(const PixelBox& box) {
    clip_ = box.cut({0, 0, target_.width(), target_.height()});
}

void SoftwarePainter::copy(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    if (!place.upright() || place.a < 0 || place.d < 0) return warp(raster, part, place, paint);
    const int x = int(std::lround(place.tx)), y = int(std::lround(place.ty));
    if (place.a == 1 && place.d == 1) {
        return paint.plain() ? copyPlain(raster, part, x, y) : copyTinted(raster, part, x, y, paint);
    }
    const int right = int(std::lround(place.tx + place.a * part.width));
    const int bottom = int(std::lround(place.ty + place.d * part.height));
    stretch(raster, part, {x, y, right - x, bottom - y}, paint);
}

void SoftwarePainter::copyPlain(const Raster& raster, const PixelBox& part, int x, int y) {
    const PixelBox to = PixelBox{x, y, part.width, part.height}.cut(clip_);
    const int shift = x - part.x; // from the raster's columns to those of the target
    for (int line = to.y; line < to.bottom(); ++line) {
        const int sourceLine = line - y + part.y;
        const uint32_t* source = raster.row(sourceLine);
        uint32_t* target = target_.row(line) + shift;
        for (const Raster::Run run : raster.runs(sourceLine)) {
            const int from = std::max<int>(run.from, to.x - shift);
            const int end = std::min<int>(run.to, to.right() - shift);
            if (from >= end) continue;
            if (run.solid) {
                std::copy(source + from, source + end, target + from);
            } else {
                for (int i = from; i < end; ++i) target[i] = over(source[i], target[i]);
            }
        }
    }
}

void SoftwarePainter::copyTinted(const Raster& raster, const PixelBox& part, int x, int y,
                                 const Paint& paint) {
    const PixelBox to = PixelBox{x, y, part.width, part.height}.cut(clip_);
    const int shift = x - part.x;
    const Mixer mix(paint);
    for (int line = to.y; line < to.bottom(); ++line) {
        const int sourceLine = line - y + part.y;
        const uint32_t* source = raster.row(sourceLine);
        uint32_t* target = target_.row(line) + shift;
        for (const Raster::Run run : raster.runs(sourceLine)) {
            const int from = std::max<int>(run.from, to.x - shift);
            const int end = std::min<int>(run.to, to.right() - shift);
            for (int i = from; i < end; ++i) target[i] = mix(source[i], target[i]);
        }
    }
}

void SoftwarePainter::stretch(const Raster& raster, const PixelBox& part, const PixelBox& to,
                              const Paint& paint) {
    const PixelBox seen = to.cut(clip_);
    if (seen.width == 0 || seen.height == 0) return;
    const int64_t stepX = (int64_t(part.width) << 16) / to.width,
                  stepY = (int64_t(part.height) << 16) / to.height;
    const bool plain = paint.plain();
    const Mixer mix(paint);
    for (int line = seen.y; line < seen.bottom(); ++line) {
        const uint32_t* source = raster.row(part.y + int(((line - to.y) * stepY + stepY / 2) >> 16)) + part.x;
        uint32_t* target = target_.row(line);
        int64_t at = (seen.x - to.x) * stepX + stepX / 2;
        for (int x = seen.x; x < seen.right(); ++x, at += stepX) {
            const uint32_t pixel = source[at >> 16];
            target[x] = plain ? over(pixel, target[x]) : mix(pixel, target[x]);
        }
    }
}

void SoftwarePainter::warp(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    const Rect own{{-0.5f, -0.5f}, {float(part.width) + 1, float(part.height) + 1}};
    const PixelBox seen = around(place.bounds(own)).cut(clip_);
    const Transform back = place.inverse();
    const Mixer mix(paint);
    // Extends half a pixel beyond the raster's edge, for anti-aliasing.
    const auto low = [](int from) { return from == 0 ? -0.5f : 0.f; };
    const float left = low(part.x), top = low(part.y);
    const float right = part.width + (part.right() == raster.width() ? 0.5f : 0.f);
    const float bottom = part.height + (part.bottom() == raster.height() ? 0.5f : 0.f);
    for (int line = seen.y; line < seen.bottom(); ++line) {
        uint32_t* target = target_.row(line);
        for (int x = seen.x; x < seen.right(); ++x) {
            const Point p = back * Point{x + 0.5f, line + 0.5f};
            if (p.x < left || p.x >= right || p.y < top || p.y >= bottom) continue;
            const uint32_t pixel = sample(raster, int((p.x - 0.5f + part.x) * 256 + 512) - 512,
                                          int((p.y - 0.5f + part.y) * 256 + 512) - 512);
            target[x] = mix(pixel, target[x]);
        }
    }
}

void SoftwarePainter::fill(std::span<const Point> convex, Color color) {
    if (convex.size() < 3) return;
    // Each edge as a signed distance, positive inside, which gives the anti-aliasing coverage.
    struct Edge {
        float x, y, away;
    };
    std::vector<Edge> edges;
    float area = 0;
    Point low = convex[0], high = convex[0];
    for (size_t i = 0; i < convex.size(); ++i) {
        const Point a = convex[i], b = convex[(i + 1) % convex.size()];
        area += a.x * b.y - b.x * a.y;
        low = {std::min(low.x, a.x), std::min(low.y, a.y)};
        high = {std::max(high.x, a.x), std::max(high.y, a.y)};
        const float length = (b - a).length();
        if (length == 0) continue;
        edges.push_back({(a.y - b.y) / length, (b.x - a.x) / length, (a.x * b.y - b.x * a.y) / length});
    }
    if (area < 0) {
        for (Edge& e : edges) e = {-e.x, -e.y, -e.away};
    }
    const PixelBox seen = around({low, {high.x - low.x, high.y - low.y}}).cut(clip_);
    const uint32_t solid = uint32_t(color.a) << 24 | uint32_t(color.r * color.a / 255) << 16 |
                           uint32_t(color.g * color.a / 255) << 8 | uint32_t(color.b * color.a / 255);
    for (int line = seen.y; line < seen.bottom(); ++line) {
        uint32_t* target = target_.row(line);
        for (int x = seen.x; x < seen.right(); ++x) {
            float cover = 1;
            for (const Edge& e : edges)
                cover = std::min(cover, e.x * (x + 0.5f) + e.y * (line + 0.5f) + e.away + 0.5f);
            if (cover > 0) target[x] = over(times(solid, uint32_t(cover * 256)), target[x]);
        }
    }
}

}
