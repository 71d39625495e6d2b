#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

class Game;

// The login: fetches all of the player's data. The answer's state is "ok", "tutorial", "unregister" or
// "block".
struct LoadGameDataCmd : BaseLanholmApiCmd {
    struct Account {
        common::Id userId;
        std::string secretKey;
        std::string name = "Guest", thumbnailURL;
    };
    LoadGameDataCmd(Game& game, const Account& account);

    // Fills all lists. Returns false, changing nothing, when the login was refused.
    static bool applyAnswer(Game& game, const Answer& answer);
};

}
