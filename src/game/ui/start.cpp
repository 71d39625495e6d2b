#include "game/ui/BgmMediator.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/SoundMediator.h"

namespace game {

void startUi(Game& game) {
    game.start<GameSceneMediator>();
    game.start<PopupWindowManager>();
    game.start<SoundMediator>();
    game.start<BgmMediator>();
    game.start<MessageBox>();
    game.start<BusyIndicatorMediator>();
}

}
