#include "game/lib/Game.h"

namespace game {

void startInventory(Game&) {}

}
