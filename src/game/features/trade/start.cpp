#include "game/features/trade/TradeCenterPopupMediator.h"
#include "game/features/trade/TradeCenterPopupUIMediaor.h"
#include "game/features/trade/TradingPetInfoListProxy.h"

namespace game {

void startTrade(Game& game) {
    game.start<TradingPetInfoListProxy>();
    game.start<TradeCenterPopupMediator>();
    game.start<TradeCenterPopupUIMediaor>();
}

}
