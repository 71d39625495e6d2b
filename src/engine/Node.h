#pragma once
#include "engine/Geometry.h"

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Action;
class ActionRunner;
class Canvas;
class Node;
struct Touch;
using NodePtr = std::shared_ptr<Node>;

template <class T, class... Args> std::shared_ptr<T> make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// A node of the scene graph. Its parent owns it, and its maker may; everyone else holds it weakly. Children
// use its local coordinates, whose origin is the lower-left corner of its box.
class Node : public std::enable_shared_from_this<Node> {
public:
    // Which point of a node lies at its position, and which is the pivot for rotation and scale.
    enum class Placing {
        ANCHOR, // its anchor point is both (pictures, letters, buttons)
        CORNER, // its lower-left corner; the pivot is its centre or the anchor set (layers)
        ORIGIN, // its own origin is both (frame animations, map objects)
    };

    explicit Node(Placing placing = Placing::CORNER, Size size = {});
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // --- The tree. Children are drawn by z, then by order of adding; those below 0 before their parent's own
    // picture.
    template <class T> std::shared_ptr<T> add(std::shared_ptr<T> child, int z = 0) {
        attach(child, z);
        return child;
    }
    // Permanent: stops all actions of the subtree, without their callbacks.
    void removeFromParent();
    void removeAllChildren();
    // Temporary: the node's actions pause until it is added again.
    NodePtr detach();
    Node* parent() const { return parent_; }
    const std::vector<NodePtr>& children() const { return children_; }
    Node* findChild(std::string_view id) const; // direct children first, then deeper
    Node* findTagged(int tag) const;            // direct children only
    void setZ(int z);
    int z() const { return z_; }
    bool onStage() const { return onStage_; } // attached to the scene, visible or not
    bool shown() const;                       // on the stage, and neither it nor a parent is hidden

    const std::string& id() const { return id_; }
    void setId(std::string id) { id_ = std::move(id); }
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    // --- Transform and appearance
    Point position() const { return position_; }
    virtual void setPosition(Point p);
    Size size() const { return size_; }
    virtual void setSize(Size s);
    Point anchor() const { return anchor_; }
    void setAnchor(Point a);
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    void setScale(float s) { setScale(s, s); }
    virtual void setScale(float x, float y);
    // On: a parent that is stretched moves the node, but doesn't distort it. Off by default.
    void setKeepsShape(bool on);
    float rotation() const { return rotation_; }
    void setRotation(float degrees);
    bool visible() const { return visible_; }
    void setVisible(bool on) { visible_ = on; }
    int opacity() const { return opacity_; } // 0 to 255; larger values are stored but drawn as 255
    virtual void setOpacity(int opacity) { opacity_ = opacity; }
    // Whether opacity cascades to the children, as when a window fades in. Off by default.
    void setOpacityDown(bool on) { opacityDown_ = on; }
    Color color() const { return color_; }
    virtual void setColor(Color c) { color_ = c; }
    // Offsets drawing only: point conversion and hit testing ignore it.
    void setCamera(Point shift) { camera_ = shift; }

    const Transform& toParent() const;
    Transform toWorld() const;
    Point toWorld(Point local) const { return toWorld() * local; }
    Point toLocal(Point world) const { return toWorld().inverse() * world; }
    Rect box() const { return {{0, 0}, size_}; }

    // --- Actions (Action.h). They begin in this frame or the next, not at once; a stopped one calls nothing.
    void run(const Action& action, int tag = 0);
    void stopTagged(int tag); // only one, if several have this tag
    void stopAllActions();
    bool running() const;

    // --- Touches (Touch.h). The topmost node that takes a touch at a point, given in its own coordinates,
    // owns that touch until its end.
    virtual bool takesTouch(Point) const { return false; }
    virtual void touchBegan(const Touch&) {}
    virtual void touchMoved(const Touch&) {}
    virtual void touchEnded(const Touch&) {}
    virtual void touchCancelled(const Touch&) {}
    virtual void pinched(Point /*world*/, float /*factor*/) {} // two fingers or the mouse wheel
    // Off: a touch that becomes a drag is cancelled here and replayed to the next node below that takes it.
    // That always happens inside a node that intercepts its children's drags, as lists do.
    void setHandleMoveEvent(bool on) { handlesMoves_ = on; }
    virtual bool wantsDragsOfChildren() const { return false; }
    bool givesDragsAway() const;
    // Whether drawing and touches of the node and its children are clipped to its box.
    virtual bool clips() const { return false; }

    // --- Drawing, called by the frame loop and for snapshots of a subtree
    void visit(Canvas& canvas);

    // User data for the game.
    std::any extra;
    std::function<void()> onEnter, onExit, onCleanup;
    // What a driver reads from the tree besides ids: the state of a layout's root, the text of a label.
    virtual std::string_view stateName() const { return {}; }
    virtual std::string_view text() const { return {}; }

protected:
    virtual void draw(Canvas&) {}                           // its own picture, in its own coordinates
    virtual void drawChildren(Canvas& canvas, bool behind); // those behind its own picture, then the others
    // Sorts the children into draw order; hit testing goes in reverse.
    virtual void sortChildren();
    std::vector<NodePtr>& childrenToSort() { return children_; }
    // Called when the node has come on the stage, and when it has left.
    virtual void entered() {}
    virtual void exited() {}

private:
    void attach(const NodePtr& child, int z);
    void release(Node& child, bool cleanup);
    void setOnStage(bool on);
    void cleanup();
    Point unstretched() const;

    std::string id_;
    int tag_ = 0, z_ = 0;
    Node* parent_ = nullptr;
    std::vector<NodePtr> children_;
    bool sorted_ = true, onStage_ = false, visible_ = true, opacityDown_ = false, handlesMoves_ = true,
         keepsShape_ = false;
    Placing placing_;
    Point position_, anchor_{0.5f, 0.5f}, camera_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
    int opacity_ = 255;
    Color color_;
    mutable Transform toParent_;
    mutable bool transformKnown_ = false;
    std::unique_ptr<ActionRunner> runner_; // created with the first action

    friend class Engine;
    friend class TouchDispatcher;
};

// A plain container, as large as the design area until a size is set.
class Layer : public Node {
public:
    explicit Layer(Size size = {480, 320})
        : Node(Placing::CORNER, size) {}
};

}
