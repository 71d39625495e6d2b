#include "game/farm/ZoomLayerControl.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr int ZOOMING = 1; // tag of the motion

}

void ZoomLayerControl::controlViewScale(float scale, float seconds, Done done) {
    zoomLayer()->stopTagged(ZOOMING);
    panLayer()->stopTagged(ZOOMING);
    finish();
    done_ = std::move(done);
    const engine::Point keepsCenter = engine::Engine::get().visible().center() / scale - getViewCenter();
    zoomLayer()->run(action::sequence({action::scaleTo(scale, scale, seconds),
                                       action::callback(game().whileRunning([this] { finish(); }))}),
                     ZOOMING);
    panLayer()->run(action::easeIn(action::moveTo(keepsCenter, seconds), seconds), ZOOMING);
}

engine::NodePtr ZoomLayerControl::zoomLayer() const { return farm().getGameZoomLayer(); }
engine::NodePtr ZoomLayerControl::panLayer() const { return farm().getGameObjectLayer(); }

void ZoomLayerControl::finish() {
    if (const Done done = std::exchange(done_, nullptr)) done();
}

engine::Point ZoomLayerControl::getViewCenter() const {
    return farm().getGameObjectLayer()->toLocal(engine::Engine::get().visible().center());
}

float ZoomLayerControl::getViewScale() const { return farm().getGameViewScaleFactor(); }

}
