#pragma once
#include "engine/Label.h"
#include "engine/Pictures.h"
#include "engine/Touch.h"

namespace Lanholm {

// How far what a finger presses sinks.
inline constexpr engine::Point PRESSED{0, 2};

// A button: a picture that can be tapped, with or without a label; or no picture at all, just a place to tap.
// While it is pressed, all of it stands a little lower and its picture is a little darker. A bare place to
// tap presses what it lies on instead.
class UIFlowButton : public engine::Node, public engine::QuickTaps {
public:
    using Handler = std::function<void()>;

    UIFlowButton(engine::Size size, Handler onBegin, Handler onEnd);
    UIFlowButton(std::string_view picture, engine::Size size, Handler onBegin, Handler onEnd);

    void setPicture(std::string_view key); // stretched to the button's size, as a nine-slice if it is one
    void setSize(engine::Size size) override;
    void setOpacity(int opacity) override;
    // Centred and as opaque as the button; replaces the previous label. May be null.
    void setLabel(std::shared_ptr<engine::Label> label);
    const std::shared_ptr<engine::Label>& getLabel() const { return label_; }
    std::string_view text() const override { return label_ ? label_->text() : std::string_view{}; }

    // Called after the handlers given at construction; replaces the previous one and may be null.
    void setTouchBeginHandler(Handler f) { alsoOnBegin_ = std::move(f); }
    void setTouchEndHandler(Handler f) { alsoOnEnd_ = std::move(f); }

    void setQuick(bool on) { isQuick_ = on; } // off at first: a double click is one tap
    bool takesQuickTaps() const override { return isQuick_; }
    bool takesTouch(engine::Point p) const override { return box().contains(p); }
    void touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

protected:
    void draw(engine::Canvas& canvas) override;
    void exited() override { press(false); }

private:
    void press(bool on);
    bool isBare() const { return !picture_ && children().empty(); }
    void findPressed();
    void findPressed(const engine::Node& holder, const engine::Transform& fromHolder);
    bool liesOn(const engine::Rect& place) const;

    engine::PicturePtr picture_;
    std::shared_ptr<engine::Label> label_;
    Handler onBegin_, onEnd_, alsoOnBegin_, alsoOnEnd_;
    bool isQuick_ = false, isPressed_ = false;
    std::vector<std::weak_ptr<engine::Node>> pressed_; // what a bare one lies on, while it is pressed
};

// A full-screen touch blocker: nothing below it can be tapped.
class UIFlowTouchedLayer : public engine::Layer {
public:
    bool takesTouch(engine::Point) const override { return true; }
};

}
