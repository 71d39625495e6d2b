#include "game/lib/Game.h"

namespace game {

void startHelp(Game&) {}

}
