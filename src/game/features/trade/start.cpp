#include "game/lib/Game.h"

namespace game {

void startTrade(Game&) {}

}
