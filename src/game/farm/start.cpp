#include "game/farm/BackgroundMediator.h"
#include "game/farm/CurrentFarmMediator.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/FocusMediator.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/farm/SkyEffectMediator.h"

namespace game {

void startFarm(Game& game) {
    game.start<CurrentFarmMediator>();
    game.start<FarmTaps>();
    game.start<SelectedObjectProxy>();
    game.start<FocusMediator>();
    game.start<GridIndicationMediator>();
    game.start<BackgroundMediator>();
    game.start<SkyEffectMediator>();
}

}
