#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/features/wolves/MonsterListMediator.h"
#include "game/features/wolves/MonsterTouchHandler.h"
#include "game/features/wolves/SOSListMediator.h"
#include "game/features/wolves/WolfSettlement.h"

namespace game {

// A wolf comes at a login, and only to a player with enough friends to drive it away
// (server/features/wolves). Its owner can't attack: they call friends by requests, and each visitor has
// one hit. Nothing ends it but the owner's game, which asks for the settlement once its health or time is
// spent.
void startWolves(Game& game) {
    game.start<MonsterListMediator>();   // wolves on the map, their health, the hits
    game.start<MonsterTouchHandler>();   // a tap on a wolf: calling for help, or attacking it
    game.start<KickWolfPopupMediator>(); // tells each step of a raid
    game.start<SOSListMediator>();       // which friends to call for help
    game.start<WolfSettlement>();        // a raid on the player's farm, from the greeting to the report
}

}
