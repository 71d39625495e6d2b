/*
 * Moves the zoom layer's camera sideways in small steps until it has passed the target given by
 * sway_. The sign of sway_ is the side, so turning to the other team is a change of sign, and
 * offset_ carries on from where the last pan ended.
 */
#include "game/features/battle/BattleCamera.h"

#include "engine/Action.h"
#include "lanholm/farm/FarmFacade.h"

#include <cmath>
#include <utility>

namespace game {

namespace {

constexpr float STEP = 4, NARROW_SWAY = 50;

}

BattleCamera::~BattleCamera() { center(); }

void BattleCamera::showAttackers() { pan(0.005f); }

void BattleCamera::actionCamera() {
    sway_ = -sway_;
    pan(0.01f);
}

void BattleCamera::aimAt(bool myTeam) { sway_ = myTeam ? std::abs(sway_) : -std::abs(sway_); }

void BattleCamera::narrow() { sway_ = std::copysign(NARROW_SWAY, sway_); }

void BattleCamera::pan(float secondsPerStep) {
    const auto step = [this] {
        const engine::NodePtr zoomLayer = farm().getGameZoomLayer();
        zoomLayer->setCamera({offset_, 0});
        // With sway_ at 70 the camera goes 0, -4, -8 and so on, and stops at -72, the first step
        // past -70.
        const bool hasArrived = sway_ > 0 ? offset_ <= -sway_ : offset_ >= -sway_;
        offset_ += sway_ > 0 ? -STEP : STEP;
        if (hasArrived) zoomLayer->stopAllActions();
    };
    hasMoved_ = true;
    // The delay is shorter than a frame. With it first, every frame takes exactly one step.
    farm().getGameZoomLayer()->run(
        action::repeatAction(action::sequence({action::delay(secondsPerStep), action::callback(step)})));
}

void BattleCamera::center() {
    if (!std::exchange(hasMoved_, false)) return;
    offset_ = 0;
    farm().getGameZoomLayer()->setCamera({});
    farm().getGameZoomLayer()->stopAllActions();
}

}
