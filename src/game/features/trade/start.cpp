#include "game/features/trade/TradeCenterPopupMediator.h"
#include "game/features/trade/TradeCenterPopupUIMediaor.h"
#include "game/features/trade/TradingPetInfoListProxy.h"

namespace game {

// The trade center takes stocked sheep with all their stars for bills, by the same farewell as a sale in
// the diary (shop/PetFarewell). Limited breeds are those with a tradeLevel that the shop doesn't list;
// buyPet.php sells one while the player's trade ship has it on board.
void startTrade(Game& game) {
    game.start<TradingPetInfoListProxy>();   // what the trade ship has brought, and when it leaves
    game.start<TradeCenterPopupMediator>();  // the trade center: sheep for bills, rare breeds
    game.start<TradeCenterPopupUIMediaor>(); // the trade ship's window: stay longer, or come at once
}

}
