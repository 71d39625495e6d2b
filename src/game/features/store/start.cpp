#include "game/features/store/CandyPopupMediator.h"
#include "game/features/store/CandyPopupUIHandler.h"
#include "game/features/store/purchaseMediator.h"

namespace game {

// No real store is reached: lanholm/InappManager stands in for it, above all of the game's screens, and
// signs what it confirms (common/Receipts.h). It writes an order to a file before it answers, and hands it
// over again after every login until the server has said "ok"; the server credits an order id once.
// "--platform ios" plays the other store's form of receipt.
void startStore(Game& game) {
    game.start<CandyPopupMediator>();  // whether to buy candy, and how it went
    game.start<purchaseMediator>();    // buys it in the phone's store; the server checks the receipt
    game.start<CandyPopupUIHandler>(); // the buttons of the candy popup
}

}
