#include "game/lib/Game.h"

namespace game {

void startBot(Game&) {}

}
