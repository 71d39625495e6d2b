#pragma once
#include "game/lib/Module.h"

namespace game {

// The settings of this run.
struct Config : Module {
    explicit Config(Game& game)
        : Module(game) {}

    std::string currentLanguage = "ja"; // of every text: layouts, messages, game data, scenes
};

}
