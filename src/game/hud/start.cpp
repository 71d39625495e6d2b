#include "game/hud/HintModeMediator.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/hud/TakableItemMediator.h"
#include "game/hud/TitleStates.h"

namespace game {

void startHud(Game& game) {
    game.start<MainUI>();              // the main screen, whose states are the HUD and all full screens
    game.start<HintModeMediator>();    // hints under the counters
    game.start<LeftTopUIMediator>();   // level, experience, number of sheep; the owner of another farm
    game.start<RightTopUIMediator>();  // gold, candies, tickets, bills; steals and helps left elsewhere
    game.start<MainUIMediator>();      // the command menu at the left edge
    game.start<TakableItemMediator>(); // gained items that fly to their counters
    game.start<TitleStates>();         // the title picture
}

}
