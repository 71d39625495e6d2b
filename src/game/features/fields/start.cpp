#include "game/features/fields/CurrentFieldListMediator.h"

namespace game {

void startFields(Game& game) { game.start<CurrentFieldListMediator>(); }

}
