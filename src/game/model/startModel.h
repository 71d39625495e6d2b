#pragma once

namespace game {

class Game;

// The lists that many features read. They take in every answer, so they have to be there before the first.
void startModel(Game& game);

}
