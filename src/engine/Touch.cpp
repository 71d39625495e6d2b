/*
 * Turns presses, moves, pinches and wheel turns into calls on the node tree. `down` finds the
 * frontmost node that takes touches and remembers it weakly as the owner; moves and the end of the
 * touch go to that owner, unless a drag is passed on to a node below. `taps_` outlives the single
 * touch: `up` records each tap there, and the next `down` uses it to ignore double clicks and taps
 * made before the player could see what changed.
 */
#include "engine/Touch.h"

#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Node.h"

#include <ranges>

namespace engine {

// The distance from the start that a touch must exceed to become a drag; up to it, it remains a
// tap.
static constexpr float DRAG = 10;
static constexpr double DOUBLE_CLICK = 0.4; // seconds from one tap to the next
static constexpr double SLOW_DOUBLE_CLICK = 0.8;
static constexpr double HASTE = 0.25;     // who taps on faster than that doesn't look
static constexpr double SURPRISE = 0.4;   // until the player can have seen what is new
static constexpr float SAME_PLACE = 15;   // less than from field to field on the smallest map
static constexpr float WHEEL_ZOOM = 1.1f; // per notch

static Scrollable* asScrollable(Node& node) {
    auto* scrollable = dynamic_cast<Scrollable*>(&node);
    return scrollable && scrollable->canScroll() ? scrollable : nullptr;
}

// The layout of a node that takes quick taps; empty for any other.
static std::string quickScreenOf(const Node* node) {
    const auto* quick = dynamic_cast<const QuickTaps*>(node);
    if (!quick || !quick->takesQuickTaps()) return {};
    while (node && node->stateName().empty()) node = node->parent();
    return node ? node->id() : std::string();
}

// "list/button" for a button in a list: the same for each of its rows.
static std::string listButton(const Node* node) {
    // Taken before the loop moves `node` up to the list.
    const std::string name = node ? node->id() : "";
    while (node && !dynamic_cast<const Scrollable*>(node)) node = node->parent();
    return node && !name.empty() ? node->id() + '/' + name : "";
}

// With `below` given, finds the next taker behind that node. The parameter is this call's own
// copy, which `find` may clear.
NodePtr TouchDispatcher::takerAt(Point world, const Node* below) const {
    return find(root_, world, [](Node& node, Point p) { return node.takesTouch(p); }, below);
}

// Hit-tests a subtree from front to back. `below` becomes null once that node was passed.
NodePtr TouchDispatcher::find(Node& node, Point inParent, Test accepts, const Node*& below) {
    // A scale of zero can't be inverted, and nothing of the node is visible.
    const bool flat = node.scaleX() == 0 || node.scaleY() == 0;
    if (!node.visible() || flat) return nullptr;
    const Point point = node.toParent().inverse() * inParent;
    if (node.clips() && !node.box().contains(point)) return nullptr;
    // The search goes through the children backwards, so their order must be up to date.
    node.sortChildren();
    const auto among = [&](bool behind) -> NodePtr {
        for (const NodePtr& child : node.children() | std::views::reverse) {
            // Children with a negative z lie behind the node itself and are tried after it, the
            // others before it.
            if ((child->z() < 0) != behind) continue;
            if (NodePtr taker = find(*child, point, accepts, below)) return taker;
        }
        return nullptr;
    };
    // A list that still glides takes the touch itself, before its rows. This doesn't apply while
    // searching for what is below another node.
    const auto* scrollable = below ? nullptr : dynamic_cast<const Scrollable*>(&node);
    const bool glides = scrollable && scrollable->glides();
    if (NodePtr taker = glides ? nullptr : among(false)) return taker;
    // The node to pass is found: it doesn't accept the point itself, but whatever comes after it
    // may.
    if (below == &node)
        below = nullptr;
    else if (!below && accepts(node, point))
        return node.shared_from_this();
    return among(true);
}

void TouchDispatcher::dispatch(Event event) {
    // The lock keeps the owner alive during its handler, even if that removes it from the tree.
    const NodePtr owner = owner_.lock();
    if (!owner || !owner->onStage()) return;
    Engine::get().guarded([&] { (*owner.*event)(touch_); });
}

// Whether a press comes shortly after the last tap and near it. A negative `end` means that there
// was no tap.
bool TouchDispatcher::follows(Point world) const {
    const bool isLate = taps_.end < 0 || Engine::get().time() - taps_.end >= DOUBLE_CLICK;
    return !isLate && (world - taps_.at).length() <= SAME_PLACE;
}

void TouchDispatcher::surprise(const NodePtr& newcomer, double pause) {
    newcomer_ = newcomer;
    // `pause_` is what each premature tap adds again. A pause of 0.1 becomes 0.25 here, but 0.4
    // for the first wait.
    pause_ = std::max(pause, HASTE);
    seenAt_ = Engine::get().time() + std::max(pause, SURPRISE);
}

void TouchDispatcher::openedByTap(const NodePtr& opened) {
    opened_ = opened;
    openedAt_ = Engine::get().time();
}

void TouchDispatcher::rowsMoved(const NodePtr& list) {
    movedList_ = list;
    movedAt_ = Engine::get().time();
}

static bool isWithin(const std::weak_ptr<Node>& place, const Node* node) {
    // If the place is gone, `ancestor` is null; the loop then runs past the root and the answer is
    // no.
    const NodePtr ancestor = place.lock();
    while (node && node != ancestor.get()) node = node->parent();
    return node != nullptr;
}

bool TouchDispatcher::isUnseen(const Node* taker) const {
    return Engine::get().time() < seenAt_ && isWithin(newcomer_, taker);
}

bool TouchDispatcher::isSlowDoubleClick(Point world, const Node* taker) const {
    // Only the tap that opened the node counts, not a later one. If it ended at 10.0 and the node
    // opened at 10.1, a press at 10.7 in the same place is still ignored.
    const bool isSecond = taps_.end >= 0 && taps_.end <= openedAt_;
    return isSecond && Engine::get().time() - taps_.end < SLOW_DOUBLE_CLICK &&
           (world - taps_.at).length() <= SAME_PLACE && isWithin(opened_, taker);
}

bool TouchDispatcher::isAmongMovedRows(const Node* taker) const {
    return Engine::get().time() < movedAt_ + SURPRISE && isWithin(movedList_, taker);
}

// The order matters: what is new is protected even from quick taps, and the exceptions for quick
// screens and list buttons apply only to a press that follows a tap.
bool TouchDispatcher::ignores(Point world) const {
    const NodePtr taker = takerAt(world);
    if (isUnseen(taker.get()) || isSlowDoubleClick(world, taker.get())) return true;
    if (!follows(world)) return isAmongMovedRows(taker.get());
    if (!taps_.screen.empty() && quickScreenOf(taker.get()) == taps_.screen) return false;
    // The second tap of a double click. Once it has come up, `goesOn` is set and further taps have
    // a chance.
    if (!taps_.goesOn) return true;
    if (!taps_.button.empty() && listButton(taker.get()) == taps_.button) return false;
    const double now = Engine::get().time();
    // After a tap heard at 1.0 and one ignored at 1.2, a press at 1.35 is too hasty, but one at
    // 1.5 counts.
    return now - taps_.end < HASTE || now - taps_.heard < DOUBLE_CLICK;
}

void TouchDispatcher::down(Point world) {
    // Ends a touch that is still under way, so that its owner isn't left waiting.
    cancel();
    down_ = true;
    // Must come before `taps_` is reset, as a slow double click is recognised by the tap before
    // it.
    isIgnored_ = ignores(world);
    if (!follows(world)) taps_ = {.at = world};
    touch_ = {world, world, world};
    const NodePtr taker = takerAt(world);
    // Tapping on what is still unseen prolongs the wait.
    if (isUnseen(taker.get())) seenAt_ = std::max(seenAt_, Engine::get().time() + pause_);
    owner_ = taker;
    const std::shared_ptr<EditBox> typing = EditBox::focused();
    if (typing && typing != taker && !isIgnored_) typing->endEditing();
    // Ignored touches begin too, because they may still become drags. `up` cancels them if they
    // don't.
    dispatch(&Node::touchBegan);
}

void TouchDispatcher::move(Point world) {
    if (!down_ || world == touch_.now) return;
    touch_.previous = std::exchange(touch_.now, world);
    if (!touch_.dragged && (world - touch_.start).length() > DRAG) {
        touch_.dragged = true;
        passToNextOwner();
    }
    dispatch(&Node::touchMoved);
}

// A touch that became a drag passes to the first node below that handles drags, if any.
void TouchDispatcher::passToNextOwner() {
    // Each round searches below the previous owner, until one keeps drags or none is left.
    for (NodePtr owner = owner_.lock(); owner && owner->givesDragsAway(); owner = owner_.lock()) {
        dispatch(&Node::touchCancelled);
        owner_ = takerAt(touch_.start, owner.get());
        // The new owner sees the touch begin where it really began. The following `touchMoved`
        // then covers the whole way so far.
        const Point now = std::exchange(touch_.now, touch_.start);
        touch_.previous = touch_.start;
        dispatch(&Node::touchBegan);
        touch_.now = now;
    }
}

void TouchDispatcher::up(Point world) {
    // The last stretch may still turn the tap into a drag.
    move(world);
    if (!down_ || touch_.dragged) return end(&Node::touchEnded);
    const double now = Engine::get().time();
    taps_.end = now;
    if (isIgnored_) {
        taps_.goesOn = true;
    } else {
        const NodePtr owner = owner_.lock();
        // Recorded before the owner hears of the tap, so that whatever it opens counts as opened
        // after this tap.
        taps_ = {touch_.start, now, now, quickScreenOf(owner.get()), listButton(owner.get()), taps_.goesOn};
    }
    end(isIgnored_ ? &Node::touchCancelled : &Node::touchEnded);
}

void TouchDispatcher::cancel() { end(&Node::touchCancelled); }

void TouchDispatcher::end(Event event) {
    // Ends a touch only once; without one, this does nothing. `down_` is already false when the
    // handlers run, so they may call `cancel`.
    if (!std::exchange(down_, false)) return;
    const NodePtr owner = owner_.lock();
    const bool hidden = owner && !owner->shown(); // hidden since the touch began: no tap
    dispatch(hidden ? &Node::touchCancelled : event);
    owner_.reset();
    // Reports null for an ignored touch and for one without an owner.
    if (onScreenTouchEnded)
        Engine::get().guarded([&] { onScreenTouchEnded(isIgnored_ ? nullptr : owner.get()); });
}

// Stays busy for a moment after the last pinch, as pinches come without `down` and `up`.
bool TouchDispatcher::isBusy() const { return down_ || Engine::get().time() - pinchedAt_ < DOUBLE_CLICK; }

void TouchDispatcher::pinch(Point world, float factor) {
    pinchedAt_ = Engine::get().time();
    NodePtr taker = takerAt(world);
    while (taker && taker->givesDragsAway()) taker = takerAt(world, taker.get());
    if (taker) Engine::get().guarded([&] { taker->pinched(world, factor); });
}

void TouchDispatcher::wheel(Point world, Point notches) {
    const auto takesWheel = [](Node& node, Point p) {
        // Also finds a list that doesn't take touches itself, as long as it can scroll.
        return node.takesTouch(p) || (node.box().contains(p) && asScrollable(node));
    };
    const Node* below = nullptr;
    const NodePtr hit = find(root_, world, takesWheel, below);
    // The outermost scrollable wins: a list doesn't stop when a long name in it passes under the pointer.
    Scrollable* target = nullptr;
    for (Node* node = hit.get(); node; node = node->parent()) {
        if (Scrollable* scrollable = asScrollable(*node)) target = scrollable;
    }
    if (target) return target->scrollByWheel(notches);
    // Nothing to scroll here, so the wheel zooms: two notches give 1.21, one notch back about
    // 0.91.
    pinch(world, std::pow(WHEEL_ZOOM, notches.y));
}

}
