#include "game/features/levels/LevelUpChecker.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/features/levels/SheepUnLockPopupMediator.h"

namespace game {

void startLevels(Game& game) {
    game.start<LevelUpWindowMediator>();
    game.start<LevelUpChecker>();
    game.start<SheepUnLockPopupMediator>();
}

}
