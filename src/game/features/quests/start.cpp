#include "game/lib/Game.h"

namespace game {

void startQuests(Game&) {}

}
