#pragma once
#include "engine/Painter.h"

namespace engine {

// A Canvas on top of a Painter: draws each picture with the raster that fits the current scale.
class PaintedCanvas : public Canvas {
public:
    // `toPixels` maps screen points to the painter's pixels; drawing is clipped to `area`.
    PaintedCanvas(Painter& painter, const Transform& toPixels, const PixelBox& area);

    Rect visibleBox() const override;
    float pixelsPerPoint() const override { return toPixels_.scaleX(); }
    void draw(const Picture&, Point at, Color tint, Blend) override;
    void draw(const Picture&, const Rect& part, const Rect& to, Color tint, Blend) override;
    void drawNineSlice(const Picture&, const Rect& to, Color tint) override;
    void fill(const Rect&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void line(std::span<const Point>, float width, Color) override;
    void pushClip(const Rect&) override;
    void popClip() override;

private:
    Transform place() const { return toPixels_ * transform_; } // node to pixels
    Color dimmed(Color) const;
    PixelBox pixels(const Rect&) const; // the pixel bounding box of a local box

    Painter& painter_;
    Transform toPixels_;
    std::vector<PixelBox> clips_; // a stack; the last one applies
};

}
