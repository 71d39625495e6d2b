#include "game/features/guide/GameGuideMeidator.h"

namespace game {

void startGuide(Game& game) {
    game.start<GameGuideMeidator>(); // the arrow that leads through the first four quests
}

}
