#include "game/decorations/DecoListMediator.h"

namespace game {

void startDecorations(Game& game) { game.start<DecoListMediator>(); }

}
