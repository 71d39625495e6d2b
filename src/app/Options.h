#pragma once
#include "engine/Engine.h"

#include <span>

namespace app {

// What the command line asks for.
struct Options {
    engine::EngineOptions engine;
    std::filesystem::path script; // followed without a window; empty: play
    std::string server;           // address of a server that runs by itself; empty: the game has one inside
    std::filesystem::path keys;   // shared with it
    std::string visit;            // address word of the farm to begin on; empty: the player's own
    std::string entry = "bootstrap"; // of the first run
    bool farmDemo = false;
    std::vector<std::string> animations, skins; // shown as a sheet of their frames
    std::string layout;                         // shown as its file has it, in one state or in all
    std::filesystem::path shot;                 // where a picture of the first frame goes
    bool help = false;
};

extern const char* const HELP;

// Throws std::invalid_argument with a line for the user.
Options readOptions(std::span<char*> arguments);

}
