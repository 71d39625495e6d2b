#include "game/lib/Game.h"

namespace game {

void startPost(Game&) {}

}
