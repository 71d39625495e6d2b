#include "game/features/decorations/DecoListMediator.h"
#include "game/features/decorations/DecoSelectHandler.h"
#include "game/features/decorations/DecoStateInfoPopupMediator.h"
#include "game/features/decorations/SheepartPetListProxy.h"
#include "game/features/decorations/SheepartPopupUIMediaor.h"
#include "game/features/decorations/TreasureSign.h"

namespace game {

void startDecorations(Game& game) {
    game.start<DecoListMediator>();
    game.start<DecoSelectHandler>();
    game.start<DecoStateInfoPopupMediator>();
    game.start<SheepartPetListProxy>();
    game.start<SheepartPopupUIMediaor>();
    game.start<TreasureSign>();
}

}
