#include "game/lib/Game.h"

namespace game {

void startBattle(Game&) {}

}
