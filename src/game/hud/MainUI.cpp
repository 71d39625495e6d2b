/*
 * Hangs the main screen's layout into the scene and keeps it in step: a reshaped scene fits its
 * root to the visible area again, and a changed input mode selects the layout state and hides the
 * farm while coversScreen() is true.
 */
#include "game/hud/MainUI.h"

#include "engine/Engine.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

MainUI::MainUI(Game& game)
    : Module(game)
    , Layout(game, "MainUI", engine::Engine::get().visible().size) {
    const auto fit = [this] {
        root()->setPosition(engine::Engine::get().visible().origin);
        root()->setSize(engine::Engine::get().visible().size);
    };
    fit();
    observe(GameSceneMediator::RESHAPED, fit);
    use<GameSceneMediator>().menuLayer->add(root(), 2); // between the bars of the upper left and right
    observe(InputModeProxy::UPDATE, [this] {
        setState(use<InputModeProxy>().currentUIState());
        farm().setVisible(!coversScreen());
    });
}

}
