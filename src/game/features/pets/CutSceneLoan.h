#pragma once
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

// Lends the farm to a cut scene: the music stops, the input mode hides the HUD, and the scene may move the
// camera and the pets. When the token is gone, the player has all of it back.
class CutSceneLoan : public Module {
public:
    using Module::Module;

    [[nodiscard]] Token take(const EffectStateProxy::Reservation& effect, InputModeProxy::Mode mode);

private:
    void giveBack(EffectStateProxy::Type effect, InputModeProxy::Mode mode);

    Token music_, view_;
};

}
