#include "game/features/post/GuestBookPopupMediator.h"
#include "game/features/post/PresentPopupUIMediator.h"
#include "game/features/post/RequestWindowMediator.h"

namespace game {

void startPost(Game& game) {
    game.start<RequestWindowMediator>();
    game.start<PresentPopupUIMediator>();
    game.start<GuestBookPopupMediator>();
}

}
