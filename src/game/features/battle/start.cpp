#include "game/features/battle/BattleLoadingScreen.h"
#include "game/features/battle/BattleStartHandler.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/features/battle/CharmBattlePopupMediator.h"
#include "game/features/battle/CharmBattlePopupUIHandler.h"

namespace game {

void startBattle(Game& game) {
    game.start<CharmBattlePopupMediator>();
    game.start<CharmBattlePopupUIHandler>();
    game.start<BattleStartHandler>();
    game.start<BattleLoadingScreen>();
    game.start<CharmBattleInGameMediator>();
    game.start<FinishCharmBattleCmd>();
}

}
