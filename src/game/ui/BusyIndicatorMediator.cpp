/*
 * Covers the screen while somebody holds a token. All callers of show() share one token, which
 * shown_ only watches, so the cover goes when the last holder lets go. Server commands hold it
 * through forCommands_, and the three connection notices uncover the screen at once.
 */
#include "game/ui/BusyIndicatorMediator.h"

#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/ServerConnection.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

BusyIndicatorMediator::BusyIndicatorMediator(Game& game)
    : Module(game) {
    dimLayer_ = engine::make<engine::ColorLayer>(engine::Color{0, 0, 0}, engine::Engine::DESIGN);
    dimLayer_->setOpacity(110);
    dimLayer_->setOpacityDown(false);
    dimLayer_->setVisible(false);
    const auto icon = dimLayer_->add(Lanholm::PimObject::create("effect/animation/loading00.pim"));
    icon->playLoop();
    icon_ = icon;
    dimLayer_->add(engine::make<Lanholm::UIFlowTouchedLayer>());
    use<GameSceneMediator>().busyIndicatorLayer->add(dimLayer_);
    observe(CommandLauncher::BUSY_UPDATE,
            [this] { forCommands_ = use<CommandLauncher>().isBusy() ? show() : nullptr; });
    observe(ServerConnection::NETWORK_ERROR, [this] { hideAll(); });
    observe(ServerConnection::SERVICE_UNAVAILABLE, [this] { hideAll(); });
    observe(ServerConnection::VERSION_NOT_SUPPORT, [this] { hideAll(); });
}

Token BusyIndicatorMediator::show() {
    if (Token token = shown_.lock()) return token;
    const engine::Rect screen = engine::Engine::get().visible();
    dimLayer_->setPosition(screen.origin);
    dimLayer_->setSize(screen.size);
    // The centre is taken from the box, so position and size have to be set before it.
    icon_->setPosition(dimLayer_->box().center());
    dimLayer_->setVisible(true);
    Token token = onRelease(game().whileRunning([this, round = round_] {
        // Say a token was made in round 0 and hideAll() moved on to round 1. When commands are
        // busy again, show() makes a new token, and only then does the assignment to forCommands_
        // release the old one. As 0 is not 1, the new cover stays.
        if (round == round_) dimLayer_->setVisible(false);
    }));
    shown_ = token;
    return token;
}

void BusyIndicatorMediator::hideAll() {
    ++round_;
    shown_.reset();
    dimLayer_->setVisible(false);
}

}
