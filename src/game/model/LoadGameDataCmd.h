#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

class Game;

// Asks for everything that the player has. The answer's state tells where they stand: "ok", "tutorial",
// "unregister" or "block".
struct LoadGameDataCmd : BaseLanholmApiCmd {
    struct Account {
        common::Id userId;
        std::string secretKey;
        std::string name = "Guest", thumbnailURL;
    };
    LoadGameDataCmd(Game& game, const Account& account);

    // Fills all lists. False, and nothing is touched, when the answer lets nobody in.
    static bool takeIn(Game& game, const Answer& answer);
};

}
