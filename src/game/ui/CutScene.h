#pragma once
#include "engine/Engine.h"
#include "game/ui/Popup.h"

namespace game {

// A popup without a window: its empty layout is stretched over the screen and takes all touches, so that the
// player can only watch.
template <class Param = std::monostate> class CutScene : public Popup<Param> {
protected:
    explicit CutScene(Game& game, int priority = QueuedWindow::DEFAULT_PRIORITY)
        : Popup<Param>(game, {.layout = "EffectPopup"}, priority) {}

private:
    std::shared_ptr<Layout> makeLayout() override {
        auto made = Window::makeLayout();
        UiFlow::fullyFitToScreen(*made->root());
        return made;
    }
};

}
