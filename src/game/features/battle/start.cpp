#include "game/features/battle/CharmBattlePopupMediator.h"
#include "game/features/battle/CharmBattlePopupUIHandler.h"

namespace game {

void startBattle(Game& game) {
    game.start<CharmBattlePopupMediator>();
    game.start<CharmBattlePopupUIHandler>();
}

}
