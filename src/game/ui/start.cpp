#include "game/ui/BgmMediator.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/SoundMediator.h"

namespace game {

void startUi(Game& game) {
    game.start<GameSceneMediator>();     // the layers of the screen, from the farm to the busy indicator
    game.start<PopupWindowManager>();    // the popups that wait for their turn
    game.start<SoundMediator>();         // sound effects
    game.start<BgmMediator>();           // music
    game.start<MessageBox>();            // notices and questions
    game.start<BusyIndicatorMediator>(); // dims the screen while the player has to wait
}

}
