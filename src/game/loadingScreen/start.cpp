/*
 * Starts the mediator of the loading screen for a game.
 */
#include "game/loadingScreen/LoadingScreenMediator.h"

namespace game {

void startLoadingScreen(Game& game) { game.start<LoadingScreenMediator>(); }

}
