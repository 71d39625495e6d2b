#include "game/features/achievements/AchieveWindowMediator.h"

namespace game {

void startAchievements(Game& game) {
    game.start<AchieveListProxy>();
    game.start<AchieveWindowMediator>();
}

}
