#include "game/decorations/DecoListMediator.h"
#include "game/decorations/DecoSelectHandler.h"

namespace game {

void startDecorations(Game& game) {
    game.start<DecoListMediator>();
    game.start<DecoSelectHandler>();
}

}
