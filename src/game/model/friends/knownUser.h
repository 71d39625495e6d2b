#pragma once
#include "common/records/Guest.h"

namespace game {

class Game;

// Name and picture of the player, a friend or a guest of the farm on screen. Anybody else is "somebody",
// without a picture.
common::GuestInfo knownUser(Game& game, const common::Id& userId);

}
