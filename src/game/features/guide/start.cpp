#include "game/lib/Game.h"

namespace game {

void startGuide(Game&) {}

}
