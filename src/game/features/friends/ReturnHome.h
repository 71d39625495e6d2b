#pragma once
#include "game/lib/Module.h"

namespace game {

// The way back from another player's farm: a button of the command menu there.
class ReturnHome : public Module {
public:
    explicit ReturnHome(Game& game);

private:
    void run() const;
};

}
