#pragma once
#include "engine/Label.h"
#include "lanholm/widgets/ScrollWindow.h"

namespace Lanholm {

// A clipped label that scrolls, automatically or by dragging, when its text is too long.
class UIFlowScrollLabel : public ScrollWindow {
public:
    UIFlowScrollLabel(std::string text, engine::Font font, engine::HAlign h, engine::VAlign v);

    engine::Label& label() { return *label_; } // for its font, colour and dimensions
    std::string_view text() const override { return label_->text(); }
    void setText(std::string text);
    void setColor(engine::Color c) override { label_->setColor(c); }
    void setOpacity(int opacity) override;
    void setAlign(engine::HAlign h, engine::VAlign v);
    void setViewSize(engine::Size view) { setSize(view); }
    void setDirection(ScrollDirection direction) { direction_ = direction; }
    void setTouchable(bool on) { touchable_ = on; }
    void setAutoScrollSpeed(float pointsASecond) { speed_ = pointsASecond; } // 0: no auto-scroll
    void setScrollResetDelay(float seconds) { delay_ = seconds; }            // the pause at either end

    bool takesTouch(engine::Point p) const override;

protected:
    void entered() override;

private:
    void step(float seconds) override;
    void scrollByItself(float seconds);
    void place();

    std::shared_ptr<engine::Label> label_;
    engine::HAlign h_;
    engine::VAlign v_;
    bool touchable_ = false;
    float speed_ = 0, delay_ = 0, rested_ = 0;
};

}
