#pragma once
#include "common/Token.h"
#include "engine/Node.h"
#include "engine/Touch.h"
#include "lanholm/widgets/Scroll.h"

namespace Lanholm {

enum ScrollDirection { SD_HORIZONTAL, SD_VERTICAL };

// Base of scroll views: a clipped viewport on longer content.
class ScrollWindow : public engine::Node, public engine::Scrollable {
public:
    // A bar along the right edge of a vertical view, shown while the content is longer than the view.
    void setScrollBarVisible(bool on) { hasBar_ = on; }

    bool canScroll() const override { return scroll_.end() > 0; }
    bool glides() const override;
    void scrollByWheel(engine::Point notches) override;
    bool clips() const override { return true; }
    void touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

protected:
    explicit ScrollWindow(ScrollDirection direction, engine::Size view = {});
    // Once a frame, while it is on the stage.
    virtual void step(float seconds) = 0;
    void draw(engine::Canvas& canvas) override;
    void entered() override;
    void exited() override;

    bool vertical() const { return direction_ == SD_VERTICAL; }

    ScrollDirection direction_;
    Scroll scroll_;

private:
    engine::Point finger_; // where the content was last dragged to
    bool hasBar_ = false;
    common::Token frames_;
};

}
