#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

class Game;
class SnsProxy;

// The login: fetches all of the player's data. The answer's state is "ok", "tutorial", "unregister" or
// "block".
struct LoadGameDataCmd : BaseLanholmApiCmd {
    LoadGameDataCmd(Game& game, const SnsProxy& player, int friendNum);

    // Fills all lists. Returns false, changing nothing, when the login was refused.
    static bool applyAnswer(Game& game, const Answer& answer);
};

}
