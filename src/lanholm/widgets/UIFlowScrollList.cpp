/*
 * Shows a long row of entries with a few recycled nodes. Setters only change the measures and the
 * scroll's range; the nodes follow in `step`, which scrolls, frees the slots that left the view,
 * fills those that came into it and then positions them all. Hiding comes before showing so that a
 * freed node can serve again in the same frame. Touches scroll the list through the base class,
 * and one that neither dragged nor stopped a glide selects the slot under it.
 */
#include "lanholm/widgets/UIFlowScrollList.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "lanholm/widgets/UIFlowButton.h"

using namespace engine;

namespace Lanholm {

static constexpr float SOFT_EDGE = 12; // points
static constexpr int STRIPS = 6;

UIFlowScrollList::UIFlowScrollList(ScrollDirection direction, Size view)
    : ScrollWindow(direction, view)
    , cell_(view) {}

void UIFlowScrollList::setCellSize(Size size) {
    cell_ = size;
    scroll_.setRow(pitch());
    // Every setter that changes a length comes through here to renew this. Ten cells of 50 with
    // margins of 5 in a view of 200 leave 500 + 10 - 200 = 310 to scroll; a negative result
    // becomes 0 in `setEnd`.
    scroll_.setEnd(float(count_) * pitch() + 2 * margin_ - along(this->size()));
}

void UIFlowScrollList::setSize(Size view) {
    Node::setSize(view);
    setCellSize(cell_);
}

void UIFlowScrollList::setSlotNumPerPage(int n) {
    perPage_ = n;
    setCellSize(cell_);
}

void UIFlowScrollList::setMargin(float margin) {
    margin_ = margin;
    setCellSize(cell_);
}

void UIFlowScrollList::setMaxSlotNum(int n) {
    count_ = std::max(n, 0);
    outdated_ = true;
    setCellSize(cell_);
}

float UIFlowScrollList::pitch() const {
    const float length = perPage_ > 0 ? along(size()) / float(perPage_) : along(cell_);
    // At least 1, as other methods divide by it.
    return std::max(length, 1.f);
}

void UIFlowScrollList::setScrollIndex(int index) {
    // How many rows must lie above the view for the slot to be its lowest row. With 10 slots of 50
    // in a view of 200, index 3 gives ceil(10 - 3 - 4 - 0.01) = 3, so it scrolls to 150. The 0.01
    // keeps a rounding error from adding a row.
    const float above = std::ceil(float(count_ - index) - along(size()) / pitch() - 0.01f);
    scroll_.jump((vertical() ? above : float(index)) * pitch());
}

// If the slot at the edge is cut, this is the next one, by which setScrollIndex leads back here.
int UIFlowScrollList::getScrollIndex() const {
    const float fromTop = float(count_) - (scroll_.at() + along(size())) / pitch();
    const float index = vertical() ? fromTop : scroll_.at() / pitch();
    return std::max(0, int(std::ceil(index - 0.01f)));
}

NodePtr UIFlowScrollList::getSlot(int index) const {
    const auto slot = std::ranges::find(slots_, index, &Slot::index);
    return slot == slots_.end() ? nullptr : slot->node;
}

// Where the slot begins in the view, from its top or left.
float UIFlowScrollList::beginOf(int index) const {
    return margin_ + float(rowOf(index)) * pitch() - scroll_.at();
}

Point UIFlowScrollList::placeOf(int index) const {
    const float begin = beginOf(index) + (pitch() - along(cell_)) / 2;
    return vertical() ? Point{0, size().height - begin - cell_.height} : Point{begin, 0};
}

bool UIFlowScrollList::inView(int index) const {
    const float begin = beginOf(index);
    // The count is checked too, so that slots whose entries are gone after the list shrank get
    // hidden.
    return index < count_ && begin < along(size()) && begin + pitch() > 0;
}

void UIFlowScrollList::step(float seconds) {
    const NodePtr alive = shared_from_this(); // a handler may close the window that we are in
    scroll_.step(seconds);
    hideSlots();
    showSlots();
    for (const Slot& slot : slots_) {
        if (slot.index >= 0) slot.node->setPosition(placeOf(slot.index));
    }
}

void UIFlowScrollList::hideSlots() {
    for (Slot& slot : slots_) {
        if (slot.index < 0 || inView(slot.index)) continue;
        slot.node->setVisible(false);
        // The slot is already free when the handler runs, which still gets the old index.
        call(onHide_, slot.node, std::exchange(slot.index, -1));
    }
}

void UIFlowScrollList::showSlots() {
    // Cleared before any handler runs: if one calls `setMaxSlotNum`, the refill it asks for
    // happens in the next step.
    const bool all = std::exchange(outdated_, false);
    const int first = std::max(0, int((scroll_.at() - margin_) / pitch()));
    for (int row = first; row < count_; ++row) {
        const int index = rowOf(row);
        if (!inView(index)) break;
        const auto known =
            std::find_if(slots_.begin(), slots_.end(), [&](const Slot& s) { return s.index == index; });
        const bool enters = known == slots_.end();
        if (!enters && !all) continue;
        // Taken anew for each row, since `freeSlot` may grow the vector and so invalidate earlier
        // references.
        Slot& slot = enters ? freeSlot() : *known;
        slot.index = index;
        slot.node->setSize(cell_);
        slot.node->setPosition(placeOf(index));
        slot.node->setVisible(true);
        // Also called for slots that stayed in view when all are outdated, unlike the show
        // handler.
        call(onFactory_, slot.node, index);
        if (enters) call(onShow_, slot.node, index);
    }
}

UIFlowScrollList::Slot& UIFlowScrollList::freeSlot() {
    const auto free = std::find_if(slots_.begin(), slots_.end(), [](const Slot& s) { return s.index < 0; });
    if (free != slots_.end()) return *free;
    return slots_.emplace_back(add(make<Layer>(cell_)));
}

void UIFlowScrollList::call(const SlotHandler& handler, NodePtr node, int index) {
    // The handler is copied because it may replace itself while it runs.
    if (handler) Engine::get().guarded([&, f = handler] { f(*this, node, index); });
}

// Towards an end beyond which the list goes on, the slots fade away, a strip at a time.
void UIFlowScrollList::drawChildren(Canvas& canvas, bool behind) {
    const float length = along(size());
    // The edge grows with the way scrolled, so nothing fades at the very beginning. At 6 points
    // it's 6 wide, in strips of 1 point with opacities from 255 / 7 = 36 to 255 * 6 / 7 = 218.
    const float begin = std::clamp(scroll_.at(), 0.f, SOFT_EDGE);
    const float end = std::clamp(scroll_.end() - scroll_.at(), 0.f, SOFT_EDGE);
    const auto drawStrip = [&](float from, float to, int opacity) {
        if (from >= to) return;
        const Canvas::Scope faded(canvas, {}, opacity);
        canvas.pushClip(vertical() ? Rect{{0, length - to}, {size().width, to - from}}
                                   : Rect{{from, 0}, {to - from, size().height}});
        ScrollWindow::drawChildren(canvas, behind);
        canvas.popClip();
    };
    drawStrip(begin, length - end, 255);
    for (int step = 0; step < STRIPS; ++step) {
        const float outer = float(step) / STRIPS, inner = float(step + 1) / STRIPS;
        const int opacity = 255 * (step + 1) / (STRIPS + 1);
        drawStrip(begin * outer, begin * inner, opacity);
        drawStrip(length - end * inner, length - end * outer, opacity);
    }
}

void UIFlowScrollList::touchBegan(const Touch& touch) {
    // Must be asked before the base class takes the touch: a held scroll no longer counts as
    // gliding, and a tap meant to stop the list would select a slot.
    stopsWithTouch_ = glides();
    ScrollWindow::touchBegan(touch);
    press(slotUnder(touch));
}

void UIFlowScrollList::touchMoved(const Touch& touch) {
    ScrollWindow::touchMoved(touch);
    press(slotUnder(touch));
}

void UIFlowScrollList::touchCancelled(const Touch& touch) {
    ScrollWindow::touchCancelled(touch);
    press(nullptr);
}

void UIFlowScrollList::exited() {
    press(nullptr);
    ScrollWindow::exited();
}

void UIFlowScrollList::touchEnded(const Touch& touch) {
    ScrollWindow::touchEnded(touch);
    press(nullptr);
    if (const Slot* slot = slotUnder(touch)) call(onSelect_, slot->node, slot->index);
}

const UIFlowScrollList::Slot* UIFlowScrollList::slotUnder(const Touch& touch) const {
    if (touch.dragged || stopsWithTouch_) return nullptr;
    const Point at = toLocal(touch.now);
    const auto found = std::ranges::find_if(slots_, [&](const Slot& slot) {
        // Tests the cell rather than the whole pitch, so a tap in the gap between two cells
        // selects nothing.
        return slot.index >= 0 && Rect{slot.node->position(), cell_}.contains(at);
    });
    return found == slots_.end() ? nullptr : &*found;
}

void UIFlowScrollList::press(const Slot* slot) {
    if (const NodePtr last = pressed_.lock()) last->setCamera({});
    pressed_.reset();
    if (!slot || !onSelect_) return;
    // The node is remembered, not the `Slot`, whose address changes when the vector grows.
    pressed_ = slot->node;
    slot->node->setCamera(PRESSED);
}

}
