#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

class Game;

// The login: fetches all of the player's data. The answer's state is "ok", "tutorial", "unregister" or
// "block".
struct LoadGameDataCmd : BaseLanholmApiCmd {
    // What the game tells of the player besides their account.
    struct Profile {
        std::string name = "Guest", thumbnailURL;
        std::optional<std::string> hasedUserId;               // with a Kakao account
        std::string accessToken = "000000000000000000000000"; // a placeholder: the game holds none
        int friendNum = 0;
    };
    LoadGameDataCmd(Game& game, const Id& userId, const std::string& secretKey, const Profile& profile);

    // Fills all lists. Returns false, changing nothing, when the login was refused.
    static bool applyAnswer(Game& game, const Answer& answer);
};

}
