#include "game/features/guide/GameGuideMeidator.h"

namespace game {

void startGuide(Game& game) { game.start<GameGuideMeidator>(); }

}
