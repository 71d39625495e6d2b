#pragma once
#include "game/lib/layout/Layout.h"

namespace game {

// The stage of a cut scene. It fills the screen and takes all touches, so that nothing beneath it is played
// with while the scene lasts.
class EffectPopup : public Layout {
public:
    explicit EffectPopup(Game& game)
        : Layout(game, "EffectPopup") {
        UiFlow::fullyFitToScreen(*root());
    }
};

}
