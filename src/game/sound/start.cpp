/*
 * Starts the sound effects first, then the background music.
 */
#include "game/sound/BgmMediator.h"
#include "game/sound/SoundMediator.h"

namespace game {

void startSound(Game& game) {
    game.start<SoundMediator>();
    game.start<BgmMediator>();
}

}
