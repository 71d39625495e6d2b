#include "game/hud/HintModeMediator.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/hud/TakableItemMediator.h"
#include "game/hud/TitleStates.h"

namespace game {

void startHud(Game& game) {
    game.start<MainUI>();
    game.start<HintModeMediator>();
    game.start<LeftTopUIMediator>();
    game.start<RightTopUIMediator>();
    game.start<MainUIMediator>();
    game.start<TakableItemMediator>();
    game.start<TitleStates>();
}

}
