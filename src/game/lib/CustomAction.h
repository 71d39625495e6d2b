#pragma once
#include "engine/Node.h"

namespace game {

class Game;

// Motions that many screens share.
namespace CustomAction {
void runWindowOpenAction(Game& game, engine::Node& window); // pops in, with its sound
}

}
