#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

class Node;

// A finger or the left mouse button, from press to release, in world coordinates.
struct Touch {
    Point start, now, previous;
    bool dragged = false; // it once went more than 10 points away
};

// Mixed into a node that the mouse wheel scrolls.
class Scrollable {
public:
    virtual ~Scrollable() = default;
    virtual bool canScroll() const = 0;
    virtual bool glides() const = 0; // still moves: a touch only stops it, and reaches nothing in it
    virtual void scrollByWheel(Point notches) = 0; // x to the right, y up
};

// Mixed into a node whose taps may follow each other as fast as they like: an arrow, "+", a story's text.
class QuickTaps {
public:
    virtual ~QuickTaps() = default;
    virtual bool takesQuickTaps() const = 0;
};

// Routes touches to nodes. The topmost node that takes a touch owns and swallows it, unless the owner doesn't
// handle drags: then a drag is replayed from its start to the next node below.
//
// A double click is one tap. What the first click has changed lies under the finger at once, before the
// player can have seen it, so the second click reaches nothing: no new question, no next row, no map below a
// closed window. Only QuickTaps take it, when the first click went to such a node of the same screen.
// Whoever taps on is no double-clicker: the third tap and all later ones reach the next row of the same list
// (letters that are taken one after the other), and anything else that could be seen in the meantime.
//
// Nor does a tap reach what has just appeared unasked, such as a letter: it was meant for what was there
// before. The same holds for all taps that follow it in haste.
class TouchDispatcher {
public:
    explicit TouchDispatcher(Node& root)
        : root_(root) {}

    // Single-touch: the caller cancels the touch when a second finger starts a pinch.
    void down(Point world);
    void move(Point world);
    void up(Point world);
    void cancel();
    void pinch(Point world, float factor);  // goes to the node that would take a drag there
    void wheel(Point world, Point notches); // scrolls what is under the pointer, or else pinches

    // What is in this node has appeared unasked: it takes no taps until the player can have seen it. For
    // players who tap in a slow rhythm, as through a story, that is after a `pause` of so many seconds.
    void surprise(const std::shared_ptr<Node>& newcomer, double pause = 0);

    // A tap has opened this node, or uncovered it, and a second one at the same place would decide something
    // there. So that one reaches nothing in it, even if it comes as late as some players' second click.
    void openedByTap(const std::shared_ptr<Node>& opened);

    // The rows of a list have moved. A tap at another place than the last one was meant for the row that lay
    // there before.
    void rowsMoved(const std::shared_ptr<Node>& list);

    bool isBusy() const; // a finger is on the screen, or has just zoomed
    // Whether a tap there would reach nothing: as the second click of a double click, or too soon after a
    // surprise or after rows have moved.
    bool ignores(Point world) const;

    // Hit test: the node that would take a touch at a point, optionally below another node.
    std::shared_ptr<Node> takerAt(Point world, const Node* below = nullptr) const;

    // At the end of every touch, after the owner's own end. `owner` is null if nothing took the touch, or if
    // it was ignored.
    std::function<void(const Node* owner)> onScreenTouchEnded;

private:
    using Test = bool (*)(Node&, Point local);
    static std::shared_ptr<Node> find(Node& node, Point inParent, Test accepts, const Node*& below);

    using Event = void (Node::*)(const Touch&);
    void dispatch(Event event);
    void passToNextOwner();
    void end(Event event);

    // Taps at one place, in quick succession.
    struct Taps {
        Point at;
        double end = -1;     // when the last tap ended
        double heard = -1;   // when the last tap ended that wasn't ignored
        std::string screen;  // the layout of the QuickTaps node that this tap reached; else empty
        std::string button;  // "list/button" when it reached a button in a list; else empty
        bool goesOn = false; // a tap was ignored, as a second click is: those after it may count
    };

    bool follows(Point world) const; // whether a tap comes soon after the last one, at the same place
    bool isUnseen(const Node* taker) const;
    bool isSlowDoubleClick(Point world, const Node* taker) const;
    bool isAmongMovedRows(const Node* taker) const;

    Node& root_;
    std::weak_ptr<Node> owner_;
    Touch touch_;
    bool down_ = false, isIgnored_ = false;
    Taps taps_;
    std::weak_ptr<Node> newcomer_, opened_, movedList_;
    double seenAt_ = 0, pause_ = 0, openedAt_ = 0, movedAt_ = 0, pinchedAt_ = -1;
};

}
