#include "game/lib/Game.h"

namespace game {

void startSocial(Game&) {}

}
