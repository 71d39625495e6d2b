#include "game/features/story/DownloadEventScene.h"
#include "game/features/story/Tutorial.h"

namespace game {

void startStory(Game& game) {
    game.start<DownloadEventScene>(); // story scenes: fetched if need be, then played
    game.start<Tutorial>();           // the prologue, and naming the first lamb
}

}
