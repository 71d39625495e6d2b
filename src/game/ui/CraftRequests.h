#pragma once
#include "game/lib/Notice.h"

namespace game::CraftRequests {

// To the crafting screen, which has just been opened: show the recipe at this place of its list, from 1.
inline constexpr Notice<int> OPEN_RECIPE{"Craft/openRecipe"};

}
