#include "game/lib/Game.h"

namespace game {

void startCrafting(Game&) {}

}
