#include "game/farm/CurrentFarmMediator.h"

#include "game/farm/ExpandEffectPopupMediator.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr engine::Point OUT_OF_SIGHT{3000, 3000};

}

CurrentFarmMediator::CurrentFarmMediator(Game& game)
    : Module(game) {
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) { onFarmUpdate(isNewFarm); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
}

void CurrentFarmMediator::onFarmUpdate(bool isNewFarm) {
    const auto& shown = use<CurrentFarmInfoProxy>();
    if (isNewFarm) farm().clearCity();
    const bool hasGrown = !isNewFarm && shown->farmSize != farm().getCitySize();
    farm().setCitySize(shown->farmSize);
    if (hasGrown) use<ExpandEffectPopupMediator>().show();
    if (std::exchange(owner_, shown->userId) == shown->userId) return;
    parkedFrom_.reset();
    farm().showCity();
}

void CurrentFarmMediator::onInputModeUpdate() {
    const auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::MAKE_SLOT})) {
        parkedFrom_.reset(); // the camera goes to the new field
    } else if (mode.shows(InputModeProxy::MAP)) {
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
