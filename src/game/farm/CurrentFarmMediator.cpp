#include "game/farm/CurrentFarmMediator.h"

#include "game/farm/ExpandEffectPopupMediator.h"
#include "game/model/FarmOnScreen.h"
#include "game/scene/InputModeProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr engine::Point OUT_OF_SIGHT{3000, 3000}, VISITED_FARM{150, 150};

}

CurrentFarmMediator::CurrentFarmMediator(Game& game)
    : Module(game) {
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) { onFarmUpdate(isNewFarm); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
}

// The map outlives the run.
CurrentFarmMediator::~CurrentFarmMediator() { restorePosition(); }

void CurrentFarmMediator::onFarmUpdate(bool isNewFarm) const {
    const int size = use<CurrentFarmInfoProxy>()->farmSize;
    if (isNewFarm) farm().clearCity();
    const bool hasGrown = !isNewFarm && size != farm().getCitySize();
    farm().setCitySize(size);
    if (hasGrown) use<ExpandEffectPopupMediator>().show();
}

void CurrentFarmMediator::onInputModeUpdate() {
    using Mode = InputModeProxy;
    const auto& mode = use<InputModeProxy>();
    if (mode.is({Mode::FRIEND_VISIT_LOADING})) {
        parkedFrom_ = VISITED_FARM; // where the next farm will be seen
    } else if (mode.is({Mode::MAKE_SLOT})) {
        parkedFrom_.reset(); // the camera goes to the new field
    } else if (mode.is({Mode::DEFAULT, Mode::EDIT_MODE, Mode::HARVEST_TARGET_SELECT,
                        Mode::CLEAN_TARGET_SELECT, Mode::PLANTING_FROM_SHOP, Mode::DECO_MOVE_POSITION_SELECT,
                        Mode::DECO_BUY_POSITION_SELECT, Mode::FRIEND_LIST, Mode::FRIEND_FARM_FRIEND_LIST,
                        Mode::LEVEL_UP, Mode::HIDE_UI})) {
        restorePosition();
    } else if (!parkedFrom_) {
        const auto map = farm().getGameObjectLayer();
        parkedFrom_ = map->position();
        map->setPosition(OUT_OF_SIGHT);
    }
}

void CurrentFarmMediator::restorePosition() {
    if (parkedFrom_) farm().getGameObjectLayer()->setPosition(*std::exchange(parkedFrom_, {}));
}

}
