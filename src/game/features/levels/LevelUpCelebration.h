#pragma once
#include "engine/Node.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/EffectStateProxy.h"

namespace game {

// The farm's part in a level-up: it falls silent and zooms out behind the window; afterwards the
// sheep jump, and the level's gold and candies fly from them.
class LevelUpCelebration : public Module {
public:
    using Module::Module;

    // The farm is back to normal when the token is gone.
    [[nodiscard]] Token begin(const EffectStateProxy::Reservation& levelUp);
    void party(const ItemListProxy::Items& gains,
               const engine::NodePtr& stage) const; // it ends with the stage

private:
    void letPetsJump() const;
    void reward(const ItemListProxy::Items& gains, engine::Node& stage) const;
};

}
