#include "game/hud/CommandMenuMediator.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUI.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/hud/TakableItemMediator.h"

namespace game {

void startHud(Game& game) {
    game.start<MainUI>();
    game.start<LeftTopUIMediator>();
    game.start<RightTopUIMediator>();
    game.start<CommandMenuMediator>();
    game.start<TakableItemMediator>();
}

}
