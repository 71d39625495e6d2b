#include "game/loading/LoadingScreenMediator.h"
#include "game/loading/TestLogin.h"

namespace game {

void startLoading(Game& game) {
    game.start<LoadingScreenMediator>(); // the loading screen, at the start and for visits
#ifndef NDEBUG
    game.start<TestLogin>(); // a login by number, for developers
#endif
}

}
