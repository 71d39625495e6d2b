#pragma once
#include <cmath>
#include <cstdint>

namespace engine {

// Lengths are design points: x to the right, y up. Angles are degrees, clockwise.
struct Point {
    float x = 0, y = 0;

    Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    Point operator*(float f) const { return {x * f, y * f}; }
    Point operator/(float f) const { return {x / f, y / f}; }
    Point& operator+=(Point o) { return *this = *this + o; }
    Point& operator-=(Point o) { return *this = *this - o; }
    bool operator==(const Point&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    Size operator*(float f) const { return {width * f, height * f}; }
    bool operator==(const Size&) const = default;
    bool empty() const { return width <= 0 || height <= 0; }
};

struct Rect {
    Point origin; // lower-left corner
    Size size;

    float left() const { return origin.x; }
    float right() const { return origin.x + size.width; }
    float bottom() const { return origin.y; }
    float top() const { return origin.y + size.height; }
    Point center() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }
    bool contains(Point p) const { return p.x >= left() && p.x < right() && p.y >= bottom() && p.y < top(); }
    bool meets(const Rect& o) const {
        return left() < o.right() && o.left() < right() && bottom() < o.top() && o.bottom() < top();
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};

// An affine transform from a node's local coordinates to its parent's or the screen's.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `o`, then this.
    Transform operator*(const Transform& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    Transform inverse() const;
    Rect bounds(const Rect&) const; // the axis-aligned bounding box of the transformed box
    // The scale factors, independent of rotation.
    float scaleX() const { return std::hypot(a, b); }
    float scaleY() const { return std::hypot(c, d); }
    // Axis-aligned: neither rotated nor skewed, perhaps mirrored.
    bool upright() const { return b == 0 && c == 0; }
};

}
