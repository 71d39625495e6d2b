#pragma once

namespace game {

class Game;

// Starts all modules that only listen, feature by feature, before the first notice of a run.
void startFeatures(Game& game);

}
