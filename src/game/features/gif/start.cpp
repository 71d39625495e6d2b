#include "game/features/gif/GifRecorderPopupMediator.h"

namespace game {

void startGif(Game& game) { game.start<GifRecorderPopupMediator>(); }

}
