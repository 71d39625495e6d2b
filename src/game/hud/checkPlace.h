#pragma once
#include "game/lib/Game.h"

namespace game {

// Whether what the player has in hand can stand where it is. The banner says so when it can't.
bool checkPlace(Game& game);

inline constexpr Notice<bool> PLACE_CHECKED{"checkPlace"}; // with the result

}
