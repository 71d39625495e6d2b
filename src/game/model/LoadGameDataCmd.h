#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

class Game;
class SnsProxy;

// The login: fetches all of the player's data. The answer's state is "ok", "tutorial", "unregister" or
// "block".
struct LoadGameDataCmd : BaseLanholmApiCmd {
    LoadGameDataCmd(Game& game, const SnsProxy& player, int friendNum);

    // Fills all lists if the state is "ok"; in the other three states it takes only the login key and the
    // player's record. Returns false, changing nothing, for any other answer.
    static bool applyAnswer(Game& game, const Answer& answer);
};

}
