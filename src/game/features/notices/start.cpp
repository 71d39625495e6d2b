#include "game/lib/Game.h"

namespace game {

void startNotices(Game&) {}

}
