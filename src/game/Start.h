#pragma once
#include <memory>
#include <string>

namespace Lanholm {
class App;
}

namespace game {

class Game;

// A run of the game that starts at an entry: "bootstrap", "updater" or "main" (App::makeRun).
std::shared_ptr<Game> startRun(Lanholm::App& app, const std::string& entry);

// Starts all modules that only listen, feature by feature, before the first notice of a run.
void startFeatures(Game& game);

}
