#pragma once
#include "common/Token.h"
#include "engine/Node.h"
#include "lanholm/widgets/Scroll.h"

namespace Lanholm {

enum ScrollDirection { SD_HORIZONTAL, SD_VERTICAL };

// Base of scroll views: a clipped viewport on longer content.
class ScrollWindow : public engine::Node {
public:
    bool clips() const override { return true; }
    void touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

protected:
    explicit ScrollWindow(ScrollDirection direction, engine::Size view = {});
    // Once a frame, while it is on the stage.
    virtual void step(float seconds) = 0;
    void entered() override;
    void exited() override;

    bool vertical() const { return direction_ == SD_VERTICAL; }

    ScrollDirection direction_;
    Scroll scroll_;

private:
    engine::Point finger_; // where the content was last dragged to
    common::Token frames_;
};

}
