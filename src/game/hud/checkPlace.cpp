#include "game/hud/checkPlace.h"

#include "game/hud/MainUI.h"
#include "game/lib/LocalizeManager.h"
#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

bool checkPlace(Game& game) {
    if (game.app().farm().isPickUpObjectPlaceable()) return true;
    game.use<MainUI>().setText("Temp_Label", game.use<LocalizeManager>().getString("UF_SELECT_FREE_PLACE"));
    return false;
}

}
