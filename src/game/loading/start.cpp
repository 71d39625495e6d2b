#include "game/loading/LoadingScreenMediator.h"

namespace game {

void startLoading(Game& game) { game.start<LoadingScreenMediator>(); }

}
