#include "game/lib/Game.h"

namespace game {

void startWolves(Game&) {}

}
