#include "game/lib/Game.h"

namespace game {

void startShop(Game&) {}

}
