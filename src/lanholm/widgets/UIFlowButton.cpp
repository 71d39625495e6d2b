#include "lanholm/widgets/UIFlowButton.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Touch.h"

using namespace engine;

namespace Lanholm {

static constexpr float WINDOW = 240; // points: a bare place to tap that is so wide covers a window
static constexpr float MOST = 1.5f;  // what a bare place to tap presses is at most so many times as large

UIFlowButton::UIFlowButton(Size size, Handler onBegin, Handler onEnd)
    : Node(Placing::ANCHOR, size)
    , onBegin_(std::move(onBegin))
    , onEnd_(std::move(onEnd)) {}

UIFlowButton::UIFlowButton(std::string_view picture, Size size, Handler onBegin, Handler onEnd)
    : UIFlowButton(size, std::move(onBegin), std::move(onEnd)) {
    setPicture(picture);
}

void UIFlowButton::setPicture(std::string_view key) { picture_ = pictures().get(key); }

void UIFlowButton::setSize(Size size) {
    Node::setSize(size);
    if (label_) label_->setPosition(box().center());
}

void UIFlowButton::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    if (label_) label_->setOpacity(opacity);
}

void UIFlowButton::setLabel(std::shared_ptr<Label> label) {
    if (label_) label_->removeFromParent();
    label_ = std::move(label);
    if (!label_) return;
    add(label_);
    label_->setPosition(box().center());
    label_->setOpacity(opacity());
}

// Called on a copy: a handler may replace itself.
static void call(UIFlowButton::Handler handler) {
    if (handler) Engine::get().guarded(handler);
}

void UIFlowButton::press(bool on) {
    if (isPressed_ == on) return;
    isPressed_ = on;
    setCamera(on ? PRESSED : Point{});
    if (on && isBare()) findPressed();
    for (const auto& known : on ? pressed_ : std::exchange(pressed_, {})) {
        const NodePtr node = known.lock();
        if (auto* button = dynamic_cast<UIFlowButton*>(node.get()))
            button->press(on);
        else if (node)
            node->setCamera(on ? PRESSED : Point{});
    }
}

// Finds what sinks with a bare place to tap: its parent, if that is about as large, or else the siblings that
// it covers, such as a button for which it is a larger area for the thumb, or a counter's board and letters.
// A window stays where it is. Of an invisible holder only what it holds counts.
void UIFlowButton::findPressed() {
    if (size().width >= WINDOW || !parent()) return;
    const Transform fromParent = toParent().inverse();
    if (parent()->opacity() > 0 && liesOn(fromParent.bounds(parent()->box())))
        pressed_.push_back(parent()->weak_from_this());
    else
        findPressed(*parent(), fromParent);
}

void UIFlowButton::findPressed(const Node& holder, const Transform& fromHolder) {
    for (const NodePtr& node : holder.children()) {
        const auto* button = dynamic_cast<const UIFlowButton*>(node.get());
        if (button && button->isBare()) continue;
        const Transform place = fromHolder * node->toParent();
        if (node->opacity() == 0)
            findPressed(*node, place);
        else if (liesOn(place.bounds(node->box())))
            pressed_.push_back(node);
    }
}

bool UIFlowButton::liesOn(const Rect& place) const {
    return box().contains(place.center()) && place.size.width <= MOST * size().width &&
           place.size.height <= MOST * size().height;
}

void UIFlowButton::touchBegan(const Touch&) {
    press(true);
    call(onBegin_);
    call(alsoOnBegin_);
}

void UIFlowButton::touchMoved(const Touch& touch) { press(takesTouch(toLocal(touch.now))); }
void UIFlowButton::touchCancelled(const Touch&) { press(false); }

void UIFlowButton::touchEnded(const Touch& touch) {
    press(false);
    if (!takesTouch(toLocal(touch.now))) return;
    call(onEnd_);
    call(alsoOnEnd_);
}

void UIFlowButton::draw(Canvas& canvas) {
    if (!picture_) return;
    const auto shaded = [this](uint8_t light) { return uint8_t(isPressed_ ? light * 9 / 10 : light); };
    const Color tint = color();
    canvas.drawNineSlice(*picture_, box(), {shaded(tint.r), shaded(tint.g), shaded(tint.b), tint.a});
}

}
