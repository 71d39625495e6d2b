#include "game/lib/Game.h"

namespace game {

void startAds(Game&) {}

}
