#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// Handles taps on the player's decorations: a finished building is completed; anything else attracts the
// nearest idle sheep.
class DecoSelectHandler : public Module {
public:
    explicit DecoSelectHandler(Game& game);

private:
    void onTap(const common::Id& decoId) const;
    void callNearestPet(const common::Id& decoId) const;
};

}
