#include "game/features/store/CandyPopupMediator.h"
#include "game/features/store/CandyPopupUIHandler.h"
#include "game/features/store/purchaseMediator.h"

namespace game {

void startStore(Game& game) {
    game.start<CandyPopupMediator>();
    game.start<purchaseMediator>();
    game.start<CandyPopupUIHandler>();
}

}
