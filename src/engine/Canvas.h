#pragma once
#include "engine/Geometry.h"
#include "engine/Pictures.h"

#include <span>

namespace engine {

// What nodes draw on during a frame. It holds the transform, opacity and clip of the current node.
class Canvas {
public:
    enum class Blend { NORMAL, ADDITIVE };

    virtual ~Canvas() = default;

    // --- State of the drawing node
    const Transform& transform() const { return transform_; } // node to screen points
    int opacity() const { return opacity_; }
    // The visible area in the current node's coordinates, for culling.
    virtual Rect visibleBox() const = 0;
    virtual float pixelsPerPoint() const = 0;

    // --- Drawing, in the coordinates of the drawing node
    // The picture with its lower-left corner at `at` + `Picture::corner`; `part` is measured in points from
    // its upper-left corner.
    virtual void draw(const Picture&, Point at, Color tint = {}, Blend = Blend::NORMAL) = 0;
    virtual void draw(const Picture&, const Rect& part, const Rect& to, Color tint = {},
                      Blend = Blend::NORMAL) = 0;
    // A picture without slices stretches as a whole.
    virtual void drawNineSlice(const Picture&, const Rect& to, Color tint = {}) = 0;
    virtual void fill(const Rect&, Color) = 0;
    virtual void fill(std::span<const Point> convex, Color) = 0;
    virtual void line(std::span<const Point>, float width, Color) = 0;

    // The transform and the opacity apply to everything drawn until the scope ends.
    class Scope {
    public:
        Scope(Canvas& canvas, const Transform& further, int opacity = 255);
        ~Scope();
        Scope(const Scope&) = delete;

    private:
        Canvas& canvas_;
        Transform transform_;
        int opacity_;
    };
    virtual void pushClip(const Rect&) = 0;
    virtual void popClip() = 0;

protected:
    friend class Scope;
    Transform transform_;
    int opacity_ = 255;
};

}
