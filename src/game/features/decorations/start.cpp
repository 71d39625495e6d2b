#include "game/features/decorations/DecoListMediator.h"
#include "game/features/decorations/DecoSelectHandler.h"
#include "game/features/decorations/DecoStateInfoPopupMediator.h"
#include "game/features/decorations/SheepartPetListProxy.h"
#include "game/features/decorations/SheepartPopupUIMediaor.h"
#include "game/features/decorations/TreasureSign.h"

namespace game {

// Pets that live in a building leave the farm's pet lists for SheepartPetListProxy, and take no room in
// its houses. Their clocks stand still there.
void startDecorations(Game& game) {
    game.start<DecoListMediator>();           // decorations and buildings on the map
    game.start<DecoSelectHandler>();          // what a tap on a decoration does
    game.start<DecoStateInfoPopupMediator>(); // a decoration's bar: turn, move, store, sell, place
    game.start<SheepartPetListProxy>();       // sheep that live in a building
    game.start<SheepartPopupUIMediaor>();     // the window of a building in which sheep live
    game.start<TreasureSign>();               // little treasures that decorations hide
}

}
