#include "game/features/levels/LevelUpChecker.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/features/levels/SheepUnLockPopupMediator.h"

namespace game {

void startLevels(Game& game) {
    game.start<LevelUpWindowMediator>();    // the window of a new level: what it unlocks, and the party
    game.start<LevelUpChecker>();           // asks for the next level once there is enough experience
    game.start<SheepUnLockPopupMediator>(); // introduces a family of sheep that is new in the shop
}

}
