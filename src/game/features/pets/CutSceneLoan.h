#pragma once
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

// What a cut scene about the farm borrows: its silence, the HUD's place, the player's zoom and pan, the pets
// on the map. All of it comes back when the token is gone.
class CutSceneLoan : public Module {
public:
    using Module::Module;

    [[nodiscard]] Token take(const EffectStateProxy::Reservation& effect, InputModeProxy::Mode mode);

private:
    void giveBack(EffectStateProxy::Type effect, InputModeProxy::Mode mode);

    Token music_, view_;
};

}
