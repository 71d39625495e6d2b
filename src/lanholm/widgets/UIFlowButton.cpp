#include "lanholm/widgets/UIFlowButton.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Touch.h"

using namespace engine;

namespace Lanholm {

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

// A place to tap that lies on a button, as a larger area around it, presses that one.
void UIFlowButton::press(bool on) {
    isPressed_ = on;
    setCamera(on ? PRESSED : Point{});
    if (auto* below = picture_ ? nullptr : dynamic_cast<UIFlowButton*>(parent())) below->press(on);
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
