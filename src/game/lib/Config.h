#pragma once
#include "game/lib/Module.h"

namespace game {

// What the run is set to, and what the server said at login.
struct Config : Module {
    explicit Config(Game& game)
        : Module(game) {}

    std::string currentLanguage = "ja"; // of every text: layouts, messages, game data, scenes
    int64_t serverTimeSec = 0;          // at the last load of the player's farm
};

}
