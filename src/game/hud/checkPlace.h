#pragma once
#include "game/lib/Game.h"

namespace game {

// Whether what the player has in hand can stand where it is. If it can't, the banner says where it could.
bool checkPlace(Game& game);

}
