/*
 * Starts GlobalEventHandler, the one module of this group.
 */
#include "game/trouble/GlobalEventHandler.h"

namespace game {

void startTrouble(Game& game) { game.start<GlobalEventHandler>(); }

}
