#include "game/features/friends/ReturnHome.h"

namespace game {

void startFriends(Game& game) { game.start<ReturnHome>(); }

}
