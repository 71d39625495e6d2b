/*
 * Inverts affine transforms and finds the boxes around transformed rectangles.
 */
#include "engine/Geometry.h"

namespace engine {

Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    // A scale of 0 can't be undone: everything maps to the origin.
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    // Scale 2 with tx 10 gives scale 0.5 with tx -5.
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

Rect Transform::bounds(const Rect& r) const {
    // After a rotation, any corner may be the outermost.
    const Point corners[] = {*this * r.origin, *this * Point{r.right(), r.bottom()},
                             *this * Point{r.left(), r.top()}, *this * Point{r.right(), r.top()}};
    Point low = corners[0], high = corners[0];
    for (const Point p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low, {high.x - low.x, high.y - low.y}};
}

}
