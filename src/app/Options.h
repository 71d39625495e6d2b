#pragma once
#include "engine/Engine.h"

#include <span>

namespace app {

// The command-line options.
struct Options {
    engine::EngineOptions engine;
    std::filesystem::path script;    // empty: interactive
    std::string server;              // address of a standalone server; empty: the embedded one
    std::filesystem::path keys;      // the key file of the standalone server
    std::string name;                // the player's name, as others see it; empty: Guest
    std::string visit;               // external id of the farm to start on; empty: the player's own
    std::string entry = "bootstrap"; // what the game starts with: "bootstrap", "updater" or "main"
    std::string platform = "android", market = "google"; // of the emulated phone
    std::vector<std::string> animations, skins;          // previewed as a sheet of frames
    std::string layout;                                  // previewed, in one state or in all
    std::filesystem::path shot;                          // where a screenshot of the preview goes
    std::optional<double> startTime = {};                // Unix time when a headless or scripted game begins
    bool help = false;
};

extern const char* const HELP;

// Throws std::invalid_argument with a message for the user.
Options readOptions(std::span<char*> arguments);

}
