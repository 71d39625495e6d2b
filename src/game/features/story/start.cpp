#include "game/features/story/DownloadEventScene.h"
#include "game/features/story/Tutorial.h"

namespace game {

void startStory(Game& game) {
    game.start<DownloadEventScene>();
    game.start<Tutorial>();
}

}
