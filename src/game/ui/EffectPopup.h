#pragma once
#include "engine/Engine.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The stage of a cut scene. It fills the screen and takes all touches, so that nothing beneath it is played
// with while the scene lasts.
class EffectPopup : public Layout {
public:
    explicit EffectPopup(Game& game)
        : Layout(game, "EffectPopup") {
        const engine::Size screen = engine::Engine::get().visible().size, own = root()->size();
        root()->setScale(screen.width / own.width, screen.height / own.height);
    }
};

}
