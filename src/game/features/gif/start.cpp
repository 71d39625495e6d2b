#include "game/lib/Game.h"

namespace game {

void startGif(Game&) {}

}
