/*
 * Turns drawing calls in a node's local points, y up, into copies and fills in a painter's pixels,
 * y down. The current transform and opacity are state of the canvas: a Scope multiplies its own
 * into them and puts the old ones back when it ends, so scopes must end in the reverse order of
 * their start. Each drawing call combines that transform with the map to pixels and dims its
 * colour by the opacity. Clips form a stack whose last entry is also the painter's clip.
 */
#include "engine/PaintedCanvas.h"

#include "engine/Drawing.h"

namespace engine {

Canvas::Scope::Scope(Canvas& canvas, const Transform& further, int opacity)
    : canvas_(canvas)
    , transform_(canvas.transform_)
    , opacity_(canvas.opacity_) {
    // `further` is applied first and the outer transform after it, so it maps the inner
    // coordinates to the outer ones. Opacities multiply in whole numbers: 128 within 128 gives
    // 16384 / 255 = 64.
    canvas.transform_ = transform_ * further;
    canvas.opacity_ = opacity_ * opacity / 255;
}

Canvas::Scope::~Scope() {
    canvas_.transform_ = transform_;
    canvas_.opacity_ = opacity_;
}

PaintedCanvas::PaintedCanvas(Painter& painter, const Transform& toPixels, const PixelBox& area)
    : painter_(painter)
    , toPixels_(toPixels)
    , clips_{area} {
    painter_.clip(area);
}

Color PaintedCanvas::dimmed(Color c) const {
    // The result fits the byte as long as the opacity stays within 0 to 255.
    c.a = uint8_t(c.a * opacity_ / 255);
    return c;
}

PixelBox PaintedCanvas::pixels(const Rect& r) const {
    const Rect box = place().bounds(r);
    // Rounds the edges rather than the size, so that boxes sharing an edge still meet: 0 to 10.4
    // and 10.4 to 20.8 become 0 to 10 and 10 to 21. With y down, bottom(), the smaller y, is the
    // upper edge.
    const int left = int(std::lround(box.left())), top = int(std::lround(box.bottom()));
    return {left, top, int(std::lround(box.right())) - left, int(std::lround(box.top())) - top};
}

Rect PaintedCanvas::visibleBox() const {
    const PixelBox& clip = clips_.back();
    // In a turned node this is the bounding box of the clip, so it may include points that aren't
    // visible.
    return place().inverse().bounds(
        {{float(clip.x), float(clip.y)}, {float(clip.width), float(clip.height)}});
}

void PaintedCanvas::draw(const Picture& picture, Point at, Color tint, Blend blend) {
    draw(picture, {{}, picture.size()}, {at + picture.corner(), picture.size()}, tint, blend);
}

void PaintedCanvas::draw(const Picture& picture, const Rect& part, const Rect& to, Color tint, Blend blend) {
    const Paint paint{dimmed(tint), blend == Blend::ADDITIVE};
    if (paint.tint.a == 0 || part.size.empty() || to.size.empty()) return;
    const float stretchX = to.size.width / part.size.width, stretchY = to.size.height / part.size.height;
    // From the picture's own points, counted from its upper-left corner, to pixels.
    Transform t = place() * Transform{stretchX,
                                      0,
                                      0,
                                      -stretchY,
                                      to.left() - part.left() * stretchX,
                                      to.top() + part.bottom() * stretchY};
    // Tested before a raster is requested, so a picture outside the clip, or under half a pixel
    // wide or high, doesn't cause one to be made.
    const Rect seen = t.bounds(part);
    const PixelBox& clip = clips_.back();
    if (seen.right() <= clip.x || seen.left() >= clip.right() || seen.top() <= clip.y ||
        seen.bottom() >= clip.bottom() || seen.size.width < 0.5f || seen.size.height < 0.5f)
        return;

    const auto& drawing = static_cast<const Drawing&>(picture);
    const float scaleX = t.scaleX(), scaleY = t.scaleY();
    if (scaleX == 0 || scaleY == 0) return; // a slanting line has no area
    const Drawing::Made& made = drawing.at(scaleX, scaleY);
    const Raster& raster = made.raster;
    const bool exact = drawing.exact(made, scaleX, scaleY);
    // From the raster's pixels to those of the painter.
    t = t * Transform{1 / (exact ? scaleX : made.scaleX), 0, 0, 1 / (exact ? scaleY : made.scaleY), 0, 0};
    // The division may leave a factor a little off 1, but alignedBox keeps a raster's size only
    // for exactly 1 or -1. The sign is kept for mirrored pictures.
    if (exact && t.upright()) t = {std::copysign(1.f, t.a), 0, 0, std::copysign(1.f, t.d), t.tx, t.ty};

    const int left = int(std::lround(part.left() * made.scaleX));
    const int top = int(std::lround(part.bottom() * made.scaleY));
    // A partly covered last pixel counts too: an edge at 12.5 gives 13. The 0.01 absorbs rounding
    // errors, so 12.005 gives 12.
    const int right = int(std::ceil(part.right() * made.scaleX - 0.01f));
    const int bottom = int(std::ceil(part.top() * made.scaleY - 0.01f));
    const PixelBox box =
        PixelBox{left, top, right - left, bottom - top}.cut({0, 0, raster.width(), raster.height()});
    // `place` counts from the corner of the part, not of the raster, hence the shift by the box's
    // own corner.
    painter_.copy(raster, box, t * Transform{1, 0, 0, 1, float(box.x), float(box.y)}, paint);
}

void PaintedCanvas::drawNineSlice(const Picture& picture, const Rect& to, Color tint) {
    const Paint paint{dimmed(tint)};
    if (paint.tint.a == 0 || to.size.empty()) return;
    if (!picture.nineSlice()) return draw(picture, {{}, picture.size()}, to, tint, Blend::NORMAL);
    const Transform t = place() * Transform{1, 0, 0, -1, to.left(), to.top()};
    const auto& drawing = static_cast<const Drawing&>(picture);
    const Drawing::Made& made = drawing.at(t.scaleX(), t.scaleY());
    const bool exact = t.upright() && t.a > 0 && t.d > 0 && drawing.exact(made, t.scaleX(), t.scaleY());

    // The lines between the slices, in pixels of the raster and of the box it shall fill.
    struct Lines {
        int from[4];
        float to[4];
    };
    // The outer slices keep their size and the middle one takes the rest. With start 8, middle 4,
    // scale 2 and length 40, `from` is 0, 16, 24, 40; a wanted 100 gives `to` 0, 16, 84, 100. If
    // the outer slices don't fit, both shrink alike: a wanted 24 gives 0, 12, 12, 24, and the
    // empty middle is skipped below.
    const auto lines = [&](float start, float middle, float scale, int length, float wanted) {
        Lines l{{0, int(std::lround(start * scale)), int(std::lround((start + middle) * scale)), length}, {}};
        const float first = float(l.from[1]), last = float(length - l.from[2]);
        const float squeezed = std::min(1.f, wanted / std::max(1.f, first + last));
        l.to[1] = std::round(first * squeezed);
        l.to[2] = wanted - std::round(last * squeezed);
        l.to[3] = wanted;
        return l;
    };
    const Raster& raster = made.raster;
    const Rect& in = picture.insets();
    const Lines x =
        lines(in.left(), in.size.width, made.scaleX, raster.width(), std::round(to.size.width * made.scaleX));
    const Lines y = lines(in.bottom(), in.size.height, made.scaleY, raster.height(),
                          std::round(to.size.height * made.scaleY));
    // An exact raster is only moved, to a whole pixel, so its corners are copied unscaled.
    // Otherwise the box, measured in raster pixels, is scaled back to points before `t` applies.
    const Transform whole = exact ? Transform{1, 0, 0, 1, std::round(t.tx), std::round(t.ty)}
                                  : t * Transform{1 / made.scaleX, 0, 0, 1 / made.scaleY, 0, 0};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const PixelBox part{x.from[column], y.from[row], x.from[column + 1] - x.from[column],
                                y.from[row + 1] - y.from[row]};
            const float width = x.to[column + 1] - x.to[column], height = y.to[row + 1] - y.to[row];
            if (part.width <= 0 || part.height <= 0 || width <= 0 || height <= 0) continue;
            painter_.copy(
                raster, part,
                whole * Transform{width / part.width, 0, 0, height / part.height, x.to[column], y.to[row]},
                paint);
        }
    }
}

void PaintedCanvas::fill(const Rect& r, Color color) {
    const Transform t = place();
    if (!t.upright()) {
        const Point corners[] = {
            r.origin, {r.right(), r.bottom()}, {r.right(), r.top()}, {r.left(), r.top()}};
        // Passed on undimmed, because the other fill applies the opacity itself.
        return fill(corners, color);
    }
    painter_.fill(pixels(r), dimmed(color));
}

void PaintedCanvas::fill(std::span<const Point> convex, Color color) {
    const Transform t = place();
    std::vector<Point> corners;
    for (const Point p : convex) corners.push_back(t * p);
    painter_.fill(corners, dimmed(color));
}

void PaintedCanvas::line(std::span<const Point> points, float width, Color color) {
    for (size_t i = 1; i < points.size(); ++i) {
        const Point a = points[i - 1], b = points[i];
        const float length = (b - a).length();
        if (length == 0) continue;
        // Half the width, at right angles to the segment. From (0, 0) to (10, 0) with width 2 it
        // is (0, 1), so the rectangle reaches from y = -1 to y = 1. Segments without length are
        // skipped above, as they would divide by zero.
        const Point side = Point{a.y - b.y, b.x - a.x} * (width / 2 / length);
        const Point corners[] = {a + side, b + side, b - side, a - side};
        fill(corners, color);
    }
}

void PaintedCanvas::pushClip(const Rect& r) {
    // Cutting with the clip before it means that a nested clip can only narrow the visible area.
    // For a turned box, its pixel bounding box is used.
    clips_.push_back(clips_.back().cut(pixels(r)));
    painter_.clip(clips_.back());
}

// Needs a matching pushClip: the constructor's area has to stay at the bottom, since drawing reads
// the last entry.
void PaintedCanvas::popClip() {
    clips_.pop_back();
    painter_.clip(clips_.back());
}

}
