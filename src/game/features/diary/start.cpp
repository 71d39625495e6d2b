#include "game/lib/Game.h"

namespace game {

void startDiary(Game&) {}

}
