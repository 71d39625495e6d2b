#pragma once
#include "game/lib/Module.h"

namespace game {

// The command menu button that returns from another farm, a player's or an NPC's.
class ReturnHome : public Module {
public:
    explicit ReturnHome(Game& game);

    void run() const;
};

}
