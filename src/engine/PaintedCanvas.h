#pragma once
#include "engine/Painter.h"

namespace engine {

// The canvas of a painter: brings every picture as the raster that fits the scale at hand.
class PaintedCanvas : public Canvas {
public:
    // `toPixels` leads from screen points to the painter's pixels; nothing is drawn outside of `area`.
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
    PixelBox pixels(const Rect&) const; // the upright box around a box of the node

    Painter& painter_;
    Transform toPixels_;
    std::vector<PixelBox> clips_; // the last one holds
};

}
