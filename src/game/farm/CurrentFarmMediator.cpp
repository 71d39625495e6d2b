/*
 * Keeps the map's size, zoom and position in step with the farm shown and the input mode. While
 * another screen covers the map, its object layer is parked off screen and parkedFrom_ holds the
 * position to go back to; an empty parkedFrom_ means there is nothing to restore. The zoom and
 * view centre of the home farm are remembered on leaving and applied again on return.
 */
#include "game/farm/CurrentFarmMediator.h"

#include "game/farm/ExpandEffectPopupMediator.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/LowSpecOptionProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr engine::Point OUT_OF_SIGHT{3000, 3000}, ON_A_VISIT{150, 150};
constexpr float ZOOM_ON_A_VISIT = 0.6f; // at which ON_A_VISIT shows a whole farm

}

CurrentFarmMediator::CurrentFarmMediator(Game& game)
    : Module(game) {
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) { onFarmUpdate(isNewFarm); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(RESTORE_FARM_POSITION, [this] { restorePosition(); });
    observe(SET_FARM_POSITION, [this](engine::Point position) {
        parkedFrom_ = position;
        restorePosition();
    });
    observe(FarmViewProxy::LENT, [this] { leaveHome(); });
    observe(FarmViewProxy::RETURNED, [this] { returnHome(); });
}

void CurrentFarmMediator::onFarmUpdate(bool isNewFarm) {
    const auto& shown = use<CurrentFarmInfoProxy>();
    use<ZoomLayerControl>().settle();
    if (isNewFarm) farm().clearCity();
    // Compared before setCitySize overwrites the old size; a farm just arrived at never counts as
    // grown.
    const bool hasGrown = !isNewFarm && shown->farmSize != farm().getCitySize();
    farm().setCitySize(shown->farmSize);
    if (hasGrown) use<ExpandEffectPopupMediator>().show();
    if (isNewFarm) frameOnArrival();
    send(LowSpecOptionProxy::UPDATE); // the new map takes the options too
}

void CurrentFarmMediator::frameOnArrival() {
    engine::Node& zoom = *farm().getGameZoomLayer();
    const bool wasHome = std::exchange(isHome_, use<CurrentFarmInfoProxy>().isMyFarm());
    if (isHome_ && !wasHome) {
        // The zoom comes first, because returnHome measures the view centre at the current zoom.
        if (homeZoom_) zoom.setScale(*homeZoom_);
        returnHome();
    } else if (!isHome_) {
        if (wasHome) {
            leaveHome();
            homeZoom_ = zoom.scaleX();
        }
        zoom.setScale(ZOOM_ON_A_VISIT);
        // Takes effect at the next restorePosition, when the map is shown.
        parkedFrom_ = ON_A_VISIT;
    }
}

void CurrentFarmMediator::leaveHome() {
    // A parked map would give a centre far from where the player looked.
    restorePosition();
    homeCenter_ = use<ZoomLayerControl>().getViewCenter();
}

// Shows the part of the farm on which the player last looked, also at another zoom.
void CurrentFarmMediator::returnHome() {
    parkedFrom_.reset();
    if (!homeCenter_) return farm().showCity();
    const engine::NodePtr map = farm().getGameObjectLayer();
    // With the map at x 10, the centre now at 500 and homeCenter_ at 300, the map moves to 210,
    // which brings 300 to the middle.
    map->setPosition(map->position() + use<ZoomLayerControl>().getViewCenter() - *homeCenter_);
}

void CurrentFarmMediator::onInputModeUpdate() {
    const auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::FRIEND_VISIT_LOADING})) return; // the farm that arrives places the map
    if (mode.is({InputModeProxy::MAKE_SLOT})) {
        parkedFrom_.reset(); // the camera goes to the new field
    } else if (mode.shows(InputModeProxy::MAP)) {
        // Passing from one covering screen to another keeps the first position, as parking again
        // would store OUT_OF_SIGHT.
        restorePosition();
    } else if (!parkedFrom_) {
        use<ZoomLayerControl>().settle();
        const auto map = farm().getGameObjectLayer();
        parkedFrom_ = map->position();
        map->setPosition(OUT_OF_SIGHT);
    }
}

void CurrentFarmMediator::restorePosition() {
    if (parkedFrom_) farm().getGameObjectLayer()->setPosition(*std::exchange(parkedFrom_, {}));
}

}
