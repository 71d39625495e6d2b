#include "game/lib/Game.h"

namespace game {

void startStory(Game&) {}

}
