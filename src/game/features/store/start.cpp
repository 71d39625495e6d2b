#include "game/lib/Game.h"

namespace game {

void startStore(Game&) {}

}
