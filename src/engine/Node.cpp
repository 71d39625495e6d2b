/*
 * Keeps the tree of nodes, their transforms and their life on the stage. Parents own their
 * children, while `parent_` is a bare pointer that `attach`, `release` and the destructor keep
 * right. Stage changes and cleanup run callbacks that may alter the tree, so they walk over copies
 * of the child list. Drawing goes down from `visit`, which sorts children by z only when needed;
 * transforms are computed on demand and cached until a setter changes them.
 */
#include "engine/Node.h"

#include "engine/ActionRunner.h"
#include "engine/Canvas.h"

#include <numbers>

namespace engine {

Node::Node(Placing placing, Size size)
    : placing_(placing)
    , size_(size) {}

Node::~Node() {
    // Children may outlive this node if others hold them, and must not point back to it.
    for (const NodePtr& child : children_) child->parent_ = nullptr;
}

void Node::attach(const NodePtr& child, int z) {
    if (child->parent_) child->detach();
    child->parent_ = this;
    child->z_ = z;
    // Stays sorted only if the newcomer belongs at the end: after children with z 0 and 5, one
    // with z 3 requires sorting.
    sorted_ = sorted_ && (children_.empty() || children_.back()->z_ <= z);
    children_.push_back(child);
    // Comes last, because the handlers it calls should find the child in its place.
    child->setOnStage(onStage_);
}

void Node::release(Node& child, bool forGood) {
    const auto place =
        std::find_if(children_.begin(), children_.end(), [&](const NodePtr& c) { return c.get() == &child; });
    if (place == children_.end()) return;
    const NodePtr kept = std::move(*place); // kept alive: its own callback may be our caller
    children_.erase(place);
    kept->parent_ = nullptr;
    kept->setOnStage(false);
    if (forGood) kept->cleanup();
}

void Node::removeFromParent() {
    if (parent_) parent_->release(*this, true);
}

NodePtr Node::detach() {
    // Taken before the release, as the parent may hold the last other reference. The node must
    // already be owned by a `shared_ptr`.
    NodePtr self = shared_from_this();
    if (parent_) parent_->release(*this, false);
    return self;
}

void Node::removeAllChildren() {
    while (!children_.empty()) release(*children_.back(), true);
}

void Node::cleanup() {
    stopAllActions();
    const std::vector<NodePtr> children = children_;
    for (const NodePtr& child : children) child->cleanup();
    // Emptied before the call, so it runs once even if the callback leads back here.
    if (onCleanup) std::exchange(onCleanup, nullptr)();
}

void Node::setOnStage(bool on) {
    if (onStage_ == on) return;
    onStage_ = on;
    // A parent enters before its children and exits after them.
    if (on) {
        entered();
        if (onEnter) onEnter();
    }
    const std::vector<NodePtr> children = children_; // handlers may change the tree
    for (const NodePtr& child : children) {
        // Skips children that a handler has moved elsewhere, and passes on the current state,
        // which a handler may have changed since.
        if (child->parent_ == this) child->setOnStage(onStage_);
    }
    if (!on) {
        exited();
        if (onExit) onExit();
    }
}

Node* Node::findChild(std::string_view id) const {
    for (const NodePtr& child : children_) {
        if (child->id_ == id) return child.get();
    }
    // Direct children take precedence; after that, the first child's whole subtree is searched
    // before the second's.
    for (const NodePtr& child : children_) {
        if (Node* found = child->findChild(id)) return found;
    }
    return nullptr;
}

Node* Node::findTagged(int tag) const {
    for (const NodePtr& child : children_) {
        if (child->tag_ == tag) return child.get();
    }
    return nullptr;
}

bool Node::shown() const {
    const Node* node = this;
    while (node && node->visible_) node = node->parent_;
    // `node` is null only if the walk passed the root without meeting a hidden node.
    return onStage_ && !node;
}

bool Node::givesDragsAway() const {
    if (!handlesMoves_) return true;
    for (const Node* node = parent_; node; node = node->parent_) {
        if (node->wantsDragsOfChildren()) return true;
    }
    return false;
}

void Node::setZ(int z) {
    z_ = z;
    if (parent_) parent_->sorted_ = false;
}

void Node::sortChildren() {
    if (sorted_) return;
    // Stable, so children of equal z stay in the order they were attached.
    std::stable_sort(children_.begin(), children_.end(),
                     [](const NodePtr& a, const NodePtr& b) { return a->z_ < b->z_; });
    sorted_ = true;
}

void Node::setPosition(Point p) {
    position_ = p;
    transformKnown_ = false;
}

void Node::setSize(Size s) {
    size_ = s;
    transformKnown_ = false;
}

void Node::setAnchor(Point a) {
    anchor_ = a;
    transformKnown_ = false;
}

void Node::setScale(float x, float y) {
    scaleX_ = x;
    scaleY_ = y;
    transformKnown_ = false;
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    transformKnown_ = false;
}

void Node::setKeepsShape(bool on) {
    keepsShape_ = on;
    transformKnown_ = false;
}

// The factors that make the scale of all parents together even. Below a node that keeps its shape nothing is
// stretched.
Point Node::unstretched() const {
    float x = 1, y = 1;
    for (const Node* node = parent_; node && !node->keepsShape_; node = node->parent_) {
        x *= std::abs(node->scaleX_);
        y *= std::abs(node->scaleY_);
    }
    // With parents scaled by 2 and 1 in total, the factors are 0.5 and 1, which leaves 1 both
    // ways. A scale of 0 would divide by zero and is left alone.
    const float even = std::min(x, y);
    return even > 0 ? Point{even / x, even / y} : Point{1, 1};
}

const Transform& Node::toParent() const {
    if (transformKnown_) return toParent_;
    const Point pivot =
        placing_ == Placing::ORIGIN ? Point{} : Point{anchor_.x * size_.width, anchor_.y * size_.height};
    // For `CORNER` the position is that of the unscaled box's lower-left corner, otherwise that of
    // the pivot itself.
    const Point at = placing_ == Placing::CORNER ? position_ + pivot : position_;
    Transform t{scaleX_, 0, 0, scaleY_, 0, 0};
    if (rotation_ != 0) {
        // Negated because angles run clockwise while y points up.
        const float angle = -rotation_ * std::numbers::pi_v<float> / 180;
        const float c = std::cos(angle), s = std::sin(angle);
        t = {c * scaleX_, s * scaleX_, -s * scaleY_, c * scaleY_, 0, 0};
    }
    if (keepsShape_) {
        const Point even = unstretched();
        // Applied after the node's own rotation, since the stretching is along the parent's axes.
        t = Transform{even.x, 0, 0, even.y, 0, 0} * t;
    }
    // Shifts the result so that the pivot lands on `at`. With a width of 100, anchor 0.5, scale 2
    // and position 300, the pivot 50 moves to 100, so tx is 200 and the box spans 200 to 400.
    const Point moved = t * pivot;
    t.tx = at.x - moved.x;
    t.ty = at.y - moved.y;
    toParent_ = t;
    transformKnown_ = !keepsShape_; // a parent's scale may change at any time
    return toParent_;
}

Transform Node::toWorld() const {
    Transform t = toParent();
    for (const Node* node = parent_; node; node = node->parent_) t = node->toParent() * t;
    return t;
}

void Node::visit(Canvas& canvas) {
    if (!visible_) return;
    Transform placed = toParent();
    // Shifts the node's own drawing and its children alike, before scale and rotation apply.
    if (camera_ != Point{}) placed = placed * Transform{1, 0, 0, 1, -camera_.x, -camera_.y};
    const int own = std::clamp(opacity_, 0, 255);
    // The opacity goes either here, where it covers the children too, or into the inner scope
    // around `draw` alone.
    const Canvas::Scope place(canvas, placed, opacityDown_ ? own : 255);
    if (clips()) canvas.pushClip(box());
    sortChildren();
    drawChildren(canvas, true);
    // At opacity 0 only the node's own drawing is skipped; children are still visited.
    if (own > 0) {
        const Canvas::Scope dimmed(canvas, {}, opacityDown_ ? 255 : own);
        draw(canvas);
    }
    drawChildren(canvas, false);
    if (clips()) canvas.popClip();
}

void Node::drawChildren(Canvas& canvas, bool behind) {
    // Runs over the list itself, so drawing must not add or remove children of this node.
    for (const NodePtr& child : children_) {
        if ((child->z_ < 0) == behind) child->visit(canvas);
    }
}

void Node::run(const Action& action, int tag) {
    // Made with the first action, so nodes that never run one do without; the other methods allow
    // for null.
    if (!runner_) runner_ = std::make_unique<ActionRunner>(*this);
    runner_->run(action, tag);
}

void Node::stopTagged(int tag) {
    if (runner_) runner_->stopTagged(tag);
}

void Node::stopAllActions() {
    if (runner_) runner_->stopAll();
}

bool Node::running() const { return runner_ && runner_->running(); }

}
