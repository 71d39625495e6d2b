#include "game/lib/Game.h"

namespace game {

void startEditing(Game&) {}

}
