#include "game/features/battle/BattleLoadingScreen.h"
#include "game/features/battle/BattleStartHandler.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/features/battle/CharmBattlePopupMediator.h"
#include "game/features/battle/CharmBattlePopupUIHandler.h"

namespace game {

// The server decides a battle at its start and remembers the winner (server/features/battle/Battle.cpp);
// of what the game reports at the end it believes only a forfeit. The team with more HP wins. If the
// teams are less than a tenth apart, the charms in which they are strongest decide first: each of the three
// charms beats one of the others. The simulated teams of the rankings stand in
// assets/data/server/battle.json. Nothing runs at midnight: a player's next login or battle request renews
// their free battles, and after a week with battles their next login posts the prize for their rank.
//
// The game only plays the battle out (CharmBattleInGameLogic), on the farm's own map, which
// CharmBattleFarm borrows with a token of FarmViewProxy. While the token lives, the lists of the farm on
// screen rest and their mediators draw nothing; its end sends their UPDATE notices again. Whatever else
// draws on the map asks isGamePlaying(), or observes LENT and RETURNED. The load of any farm ends a battle
// (FinishCharmBattleCmd::abandon). The stage is a list of decorations,
// assets/effect/battle/battleStage1.dat; its floor and audience are kinds that the shop doesn't sell.
void startBattle(Game& game) {
    game.start<CharmBattlePopupMediator>();  // the main panel: team, standing, rankings
    game.start<CharmBattlePopupUIHandler>(); // the panel's popups: choosing the team, training, rewards, tips
    game.start<BattleStartHandler>();        // the start button: a free battle, a ticket or candies
    game.start<BattleLoadingScreen>();       // the loading screen on the way to the stage and back
    game.start<CharmBattleInGameMediator>(); // the battle itself: teams, gauges, speed, giving up, result
    game.start<FinishCharmBattleCmd>();      // the end of a battle: it is reported, and the farm comes back
}

}
