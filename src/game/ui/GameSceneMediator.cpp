/*
 * Builds the scene from its layers, puts the farm on the lowest and adds the whole to the engine's
 * root. From then on it turns outside events into notices: the first farm record into INIT, a
 * changed window into RESHAPED, and the end of a touch into TOUCHED and perhaps MAP_TOUCHED. The
 * input mode decides whether the layer of flying items is visible.
 */
#include "game/ui/GameSceneMediator.h"

#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/App.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

engine::NodePtr GameSceneMediator::newLayer(std::string id) {
    auto layer = engine::make<engine::Layer>();
    layer->setId(std::move(id));
    return layer;
}

GameSceneMediator::GameSceneMediator(Game& game)
    : Module(game) {
    // The order matters: it stacks the layers, from the farm at the bottom to the busy indicator
    // on top.
    for (const auto& layer :
         {farmLayer, skyEffectLayer, circleMenuLayer, menuLayer, itemLayer, petListLayer, windowLayer,
          popupLayer, friendFarmLoadingScenenLayer, messageLayer, busyIndicatorLayer})
        scene->add(layer);
    farmLayer->add(game.app().farm().shared_from_this());
    engine::Engine::get().root().add(scene);
    engine::Engine::get().touches().onScreenTouchEnded = [this](const engine::Node* owner) {
        touched(owner);
    };
    observe(InputModeProxy::UPDATE, [this] { showItemLayer(); });
    observe(GameTimer::GLOBAL_TIMER, [this] { // a screen that has opened keeps its shape until it closes
        // The window is fitted last, only when the other conditions hold, so a change of shape
        // during an open screen is picked up by a later tick.
        if (hasFarm() && use<PopupWindowManager>().isFarmBare() && engine::Engine::get().fitToWindow())
            send(RESHAPED);
    });
    observe(CurrentFarmInfoProxy::UPDATE, [this] {
        // The flag is set before the notice goes out, so observers of INIT already find hasFarm()
        // true, and later updates send nothing.
        if (!std::exchange(initialised_, true)) send(INIT);
    });
}

GameSceneMediator::~GameSceneMediator() {
    // The handler holds a pointer to this object, so it must go before the object does.
    engine::Engine::get().touches().onScreenTouchEnded = nullptr;
    farm().detach(); // it outlives the run
    scene->removeFromParent();
}

void GameSceneMediator::showItemLayer() {
    itemLayer->setVisible(use<InputModeProxy>().shows(InputModeProxy::FLYING_ITEMS));
}

// A touch brings a hidden HUD back, unless the popup that hid it is still open, or is waiting for the server.
void GameSceneMediator::touched(const engine::Node* owner) {
    send(TOUCHED);
    if (owner == &farm()) send(MAP_TOUCHED);
    auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::HIDE_UI}) && !use<PopupWindowManager>().isOpen() &&
        !use<EffectStateProxy>().isRunning() && !use<CommandLauncher>().isBusy())
        mode.update(InputModeProxy::DEFAULT);
}

}
