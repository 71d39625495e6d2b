#pragma once
#include "engine/Label.h"
#include "engine/Pictures.h"
#include "engine/Touch.h"

namespace Lanholm {

// A button: a picture that can be tapped, with or without a label; or no picture at all, just a place to tap.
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
    void touchEnded(const engine::Touch& touch) override;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    engine::PicturePtr picture_;
    std::shared_ptr<engine::Label> label_;
    Handler onBegin_, onEnd_, alsoOnBegin_, alsoOnEnd_;
    bool isQuick_ = false;
};

// A full-screen touch blocker: nothing below it can be tapped.
class UIFlowTouchedLayer : public engine::Layer {
public:
    bool takesTouch(engine::Point) const override { return true; }
};

}
