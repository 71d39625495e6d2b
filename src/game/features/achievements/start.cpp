#include "game/features/achievements/AchieveWindowMediator.h"

namespace game {

void startAchievements(Game& game) {
    game.start<AchieveListProxy>();      // which achievements there are, and how far each is
    game.start<AchieveWindowMediator>(); // the list of achievements, and claiming a reward
}

}
