#include "game/farm/ZoomLayerControl.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr int ZOOMING = 1; // tag of the motion

}

void ZoomLayerControl::controlViewScale(float scale, float seconds, Done done) {
    const engine::NodePtr zoom = farm().getGameZoomLayer(), map = farm().getGameObjectLayer();
    zoom->stopTagged(ZOOMING);
    finish();
    done_ = std::move(done);
    const auto step = [zoom = zoom.get(), map = map.get(), from = zoom->scaleX(), scale,
                       center = getViewCenter()](float part) {
        zoom->setScale(from + (scale - from) * part);
        map->setPosition(engine::Engine::get().visible().center() / zoom->scaleX() - center);
    };
    zoom->run(action::sequence({action::follow(step, seconds),
                                action::callback(game().whileRunning([this] { finish(); }))}),
              ZOOMING);
}

void ZoomLayerControl::finish() {
    if (const Done done = std::exchange(done_, nullptr)) done();
}

engine::Point ZoomLayerControl::getViewCenter() const {
    return farm().getGameObjectLayer()->toLocal(engine::Engine::get().visible().center());
}

float ZoomLayerControl::getViewScale() const { return farm().getGameViewScaleFactor(); }

}
