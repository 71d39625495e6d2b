#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// What a tap on one of the player's decorations does: a building that is ready opens, and to everything else
// the nearest sheep that has time comes running.
class DecoSelectHandler : public Module {
public:
    explicit DecoSelectHandler(Game& game);

private:
    void onTap(const common::Id& decoId) const;
    void callNearestPet(const common::Id& decoId) const;
};

}
