/*
 * Starts the three modules that handle decorations; startFeatures calls it through its FEATURES
 * table.
 */
#include "game/decorations/DecoListMediator.h"
#include "game/decorations/DecoSelectHandler.h"
#include "game/decorations/TreasureSign.h"

namespace game {

void startDecorations(Game& game) {
    game.start<DecoListMediator>();
    game.start<DecoSelectHandler>();
    game.start<TreasureSign>();
}

}
