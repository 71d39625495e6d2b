#include "game/lib/Game.h"

namespace game {

void startAchievements(Game&) {}

}
