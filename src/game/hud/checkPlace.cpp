/*
 * Asks the farm about the held object and announces either result before returning it.
 */
#include "game/hud/checkPlace.h"

#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

bool checkPlace(Game& game) {
    const bool isFree = game.app().farm().isPickUpObjectPlaceable();
    game.send(PLACE_CHECKED, isFree);
    return isFree;
}

}
