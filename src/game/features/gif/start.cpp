#include "game/features/gif/GifRecorderPopupMediator.h"

namespace game {

// The recorder (lanholm/gif) draws its square a second time, off screen and at the window's resolution, 15
// times a second. Scaling, the one palette for all frames and the encoding run on its own thread.
void startGif(Game& game) {
    game.start<GifRecorderPopupMediator>(); // records the farm as a GIF, to be tweeted
}

}
