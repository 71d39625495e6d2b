#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/features/wolves/MonsterListMediator.h"
#include "game/features/wolves/MonsterTouchHandler.h"
#include "game/features/wolves/SOSListMediator.h"
#include "game/features/wolves/WolfSettlement.h"

namespace game {

void startWolves(Game& game) {
    game.start<MonsterListMediator>();
    game.start<MonsterTouchHandler>();
    game.start<KickWolfPopupMediator>();
    game.start<SOSListMediator>();
    game.start<WolfSettlement>();
}

}
