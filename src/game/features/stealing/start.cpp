#include "game/lib/Game.h"

namespace game {

void startStealing(Game&) {}

}
