/*
 * Starts the scene with its layers, then the popup window manager.
 */
#include "game/popup/PopupWindowManager.h"
#include "game/scene/GameSceneMediator.h"

namespace game {

void startScene(Game& game) {
    game.start<GameSceneMediator>();
    game.start<PopupWindowManager>();
}

}
