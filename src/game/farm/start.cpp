#include "game/farm/BackgroundMediator.h"
#include "game/farm/CurrentFarmMediator.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/FocusMediator.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/farm/SkyEffectMediator.h"

namespace game {

// A tap on the map becomes a notice of FarmTaps; the ...SelectHandler of a feature decides by the input
// mode what it means. Selecting an object (SelectedObjectProxy) picks it up where the mode allows, and
// opens its bar. While it is dragged and turned, only the map changes. The bar's button, or its closing,
// writes the new place into the record and asks the server; a refusal puts record and object back
// (fields/PlotEditor, decorations/DecoActions). What is just being placed is the ghost: an object with the
// id -1. The parameter of the input mode is a decoration's record (DecoPlacement) or a field's type.
void startFarm(Game& game) {
    game.start<CurrentFarmMediator>();    // the map's size, and the farm's place in it on arrival
    game.start<FarmTaps>();               // a tap on the map: which sheep, field or decoration it meets
    game.start<SelectedObjectProxy>();    // the selected sheep, field or decoration
    game.start<FocusMediator>();          // the camera's way to the selected object, and the arrow over it
    game.start<GridIndicationMediator>(); // the grid while something is placed or moved
    game.start<BackgroundMediator>();     // the time of day: morning, day, sunset, night, dawn
    game.start<SkyEffectMediator>();      // clouds and birds
}

}
