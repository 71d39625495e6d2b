#include "game/loading/LoadingScreenMediator.h"
#include "game/loading/TestLogin.h"

namespace game {

void startLoading(Game& game) {
    game.start<LoadingScreenMediator>();
#ifndef NDEBUG
    game.start<TestLogin>();
#endif
}

}
