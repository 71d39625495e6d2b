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

// Leads touches to nodes. The topmost drawn node that takes a touch owns it, and nothing beneath learns of
// it, unless the owner gives drags away: then the next taker below gets the touch, from its start on.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root)
        : root_(root) {}

    // One finger matters: whoever counts fingers cancels the touch when a second one comes down to pinch.
    void down(Point world, double time);
    void move(Point world);
    void up(Point world);
    void cancel();
    void pinch(Point world, float factor); // goes to whoever would take a touch there

    // Who would take a touch at a point; or the next one to take it below another taker.
    std::shared_ptr<Node> takerAt(Point world, const Node* below = nullptr) const;

    std::function<void()> onScreenTouchEnded; // at the end of every touch, after the owner's own end

private:
    static std::shared_ptr<Node> find(Node& node, Point inParent, const Node*& below);

    using Event = void (Node::*)(const Touch&);
    void tell(Event event);
    void handOn();
    void end(Event event);

    Node& root_;
    std::weak_ptr<Node> owner_;
    Touch touch_;
    bool down_ = false;
};

}
