#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>

namespace engine {

class Node;

// A finger or the left mouse button, from press to release, in world coordinates.
struct Touch {
    Point start, now, previous;
    double beganAt = 0;   // engine time
    bool dragged = false; // it once went more than 10 points away
};

// Mixed into a node that the mouse wheel scrolls.
class Scrollable {
public:
    virtual ~Scrollable() = default;
    virtual bool canScroll() const = 0;
    virtual void scrollByWheel(Point notches) = 0; // x to the right, y up
};

// Routes touches to nodes. The topmost node that takes a touch owns and swallows it, unless the owner doesn't
// handle drags: then a drag is replayed from its start to the next node below.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root)
        : root_(root) {}

    // Single-touch: the caller cancels the touch when a second finger starts a pinch.
    void down(Point world, double time);
    void move(Point world);
    void up(Point world);
    void cancel();
    void pinch(Point world, float factor);  // goes to the node that would take a touch there
    void wheel(Point world, Point notches); // scrolls what is under the pointer, or else pinches

    // Hit test: the node that would take a touch at a point, optionally below another node.
    std::shared_ptr<Node> takerAt(Point world, const Node* below = nullptr) const;

    std::function<void()> onScreenTouchEnded; // at the end of every touch, after the owner's own end

private:
    using Test = bool (*)(Node&, Point local);
    static std::shared_ptr<Node> find(Node& node, Point inParent, Test accepts, const Node*& below);

    using Event = void (Node::*)(const Touch&);
    void dispatch(Event event);
    void passToNextOwner();
    void end(Event event);

    Node& root_;
    std::weak_ptr<Node> owner_;
    Touch touch_;
    bool down_ = false;
};

}
