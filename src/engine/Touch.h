#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>

namespace engine {

class Node;

// A finger, or the left mouse button, on its way from down to up. Points are world points.
struct Touch {
    Point start, now, previous;
    double beganAt = 0;   // engine time
    bool dragged = false; // it once went more than 10 points away
};

// Leads touches to nodes. The topmost drawn node that wants a touch owns it, and nothing beneath learns of
// it, unless the owner gives drags away. One finger matters; the wheel and two fingers are a pinch.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root)
        : root_(root) {}

    void down(Point world, double time);
    void move(Point world);
    void up(Point world);
    void cancel();
    void pinch(Point world, float factor);

    // Who takes a touch at a point now, without touching (a driver asks this before it taps).
    Node* ownerOf() const { return owner_.lock().get(); }

    std::function<void()> onScreenTouchEnded; // at the end of every touch, after the owner's own end
    std::function<void(Point at, float factor)> onPinch; // nothing else zooms but the map

private:
    bool offer(Node& node, const Touch& touch, bool& reached);
    void handOn();

    Node& root_;
    std::weak_ptr<Node> owner_;
    Touch touch_;
};

}
