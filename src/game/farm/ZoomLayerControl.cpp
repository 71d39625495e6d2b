/*
 * Moves the farm's view by animating two layers together, one for scale and one for position.
 * moveTo records the target and the callback, starts both motions and lets the end of the scaling
 * call settle. Every way to end a motion passes through stop, which clears the target and reports
 * to the callback. Public moves therefore stop or settle before they start a new motion.
 */
#include "game/farm/ZoomLayerControl.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr int ZOOMING = 1; // tag of the motion
constexpr float ZOOM_SECONDS = 0.4f;
constexpr float ROOM = 45; // around what is revealed, in screen points

}

void ZoomLayerControl::controlViewScale(float scale, float seconds, Done done) {
    stop();
    // The pan that keeps the centre in place: with the screen centre at (400, 300), a view centre
    // of (50, 50) and scale 2 it is (200, 150) - (50, 50) = (150, 100).
    moveTo({scale, engine::Engine::get().visible().center() / scale - getViewCenter()}, seconds,
           std::move(done));
}

void ZoomLayerControl::reveal(const engine::Node& node) {
    // The node must be measured where a running zoom would leave it, not halfway.
    settle();
    const engine::Rect screen = engine::Engine::get().visible();
    const engine::Point at = node.toWorld(node.box().center());
    const engine::Point wanted{std::clamp(at.x, screen.left() + ROOM, screen.right() - ROOM),
                               std::clamp(at.y, screen.bottom() + ROOM, screen.top() - ROOM)};
    const float scale = getViewScale();
    // Screen distance becomes map distance by dividing: a node at x 10 with the left edge at 0 is
    // wanted at 45, which at scale 0.5 pans by 70. A node already inside the margins moves
    // nothing.
    if (wanted != at) moveTo({scale, panLayer()->position() + (wanted - at) / scale}, ZOOM_SECONDS, {});
}

void ZoomLayerControl::showWholeFarm() {
    stop();
    const float scale = farm().getGameZoomMinScale();
    moveTo({scale, engine::Engine::get().visible().center() / scale - farm().getCityMiddle()}, ZOOM_SECONDS,
           {});
}

void ZoomLayerControl::moveTo(const View& view, float seconds, Done done) {
    target_ = view;
    done_ = std::move(done);
    zoomLayer()->run(action::sequence({action::scaleTo(view.scale, view.scale, seconds),
                                       action::callback(game().whileRunning([this] { settle(); }))}),
                     ZOOMING);
    panLayer()->run(action::easeIn(action::moveTo(view.pan, seconds), seconds), ZOOMING);
}

void ZoomLayerControl::settle() {
    if (!target_) return;
    zoomLayer()->setScale(target_->scale);
    panLayer()->setPosition(target_->pan);
    stop();
}

void ZoomLayerControl::stop() {
    zoomLayer()->stopTagged(ZOOMING);
    panLayer()->stopTagged(ZOOMING);
    target_.reset();
    // done_ is emptied before the call, so a callback that starts another zoom can store its own
    // without losing it here.
    if (const Done done = std::exchange(done_, nullptr)) done();
}

Token ZoomLayerControl::borrow() {
    // Without this a borrow during a zoom would remember a view from halfway and later return to
    // it.
    settle();
    const View players{zoomLayer()->scaleX(), panLayer()->position()};
    return onRelease(game().whileRunning([this, players] {
        stop();
        moveTo(players, ZOOM_SECONDS, {});
    }));
}

engine::NodePtr ZoomLayerControl::zoomLayer() const { return farm().getGameZoomLayer(); }
engine::NodePtr ZoomLayerControl::panLayer() const { return farm().getGameObjectLayer(); }

engine::Point ZoomLayerControl::getViewCenter() const {
    return farm().getGameObjectLayer()->toLocal(engine::Engine::get().visible().center());
}

float ZoomLayerControl::getViewScale() const { return farm().getGameViewScaleFactor(); }

}
