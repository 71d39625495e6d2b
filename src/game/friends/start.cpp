/*
 * Starts the module that brings the player home from visits.
 */
#include "game/friends/ReturnHome.h"

namespace game {

void startFriends(Game& game) { game.start<ReturnHome>(); }

}
