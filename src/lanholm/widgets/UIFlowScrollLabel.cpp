/*
 * Shows a text in a clipped view and moves it when it overflows. Each step advances `scroll_`,
 * lets the text scroll by itself if nothing else moves it, and then has `place` measure the label,
 * renew the scroll's end and position the text. A changed alignment or view size therefore shows
 * from the next `place` on.
 */
#include "lanholm/widgets/UIFlowScrollLabel.h"

using namespace engine;

namespace Lanholm {

UIFlowScrollLabel::UIFlowScrollLabel(std::string text, Font font, HAlign h, VAlign v)
    : ScrollWindow(SD_VERTICAL)
    , label_(add(make<Label>(std::move(text), font, Size{}, h, VAlign::TOP)))
    , h_(h)
    , v_(v) {
    label_->setAnchor({0, 1});
}

void UIFlowScrollLabel::setText(std::string text) {
    label_->setText(std::move(text));
    place(); // it may be drawn before the next step
}

void UIFlowScrollLabel::setAlign(HAlign h, VAlign v) {
    h_ = h;
    v_ = v;
    label_->setAlign(h, VAlign::TOP);
}

void UIFlowScrollLabel::setOpacity(int opacity) {
    ScrollWindow::setOpacity(opacity);
    label_->setOpacity(opacity);
}

void UIFlowScrollLabel::entered() {
    ScrollWindow::entered();
    place();
}

void UIFlowScrollLabel::step(float seconds) {
    scroll_.step(seconds);
    if (speed_ > 0 && !scroll_.held() && scroll_.wayLeft() == 0) scrollByItself(seconds);
    place();
}

void UIFlowScrollLabel::scrollByItself(float seconds) {
    if (scroll_.end() <= 0) return;
    const bool atBegin = scroll_.at() <= 0, atEnd = scroll_.at() >= scroll_.end();
    if (atBegin || atEnd) {
        rested_ += seconds;
        if (rested_ < delay_) return;
        rested_ = 0;
    }
    // `jump` moves the resting place too, so `wayLeft` stays 0 and the next step comes here again.
    scroll_.jump(atEnd ? 0 : scroll_.at() + speed_ * seconds);
}

// A text that fits lies in the window as it is aligned.
void UIFlowScrollLabel::place() {
    const Size text = label_->size();
    // Negative when the text overflows: a view of 100 and a text of 160 make `down` -60, so the
    // end is 60, where the text's bottom meets the view's.
    const float right = size().width - text.width, down = size().height - text.height;
    scroll_.setEnd(vertical() ? -down : -right);
    float x = right <= 0 || h_ == HAlign::LEFT ? 0 : h_ == HAlign::CENTER ? right / 2 : right;
    float y = down <= 0 || v_ == VAlign::TOP ? 0 : v_ == VAlign::CENTER ? down / 2 : down;
    (vertical() ? y : x) -= scroll_.at();
    label_->setPosition({x, size().height - y});
}

bool UIFlowScrollLabel::takesTouch(Point p) const {
    return touchable_ && scroll_.end() > 0 && box().contains(p);
}

}
