#pragma once
#include "game/features/battle/FinishCharmBattleCmd.h"
#include "game/features/battle/StartCharmBattleCmd.h"
#include "game/loading/LoadingScreenMediator.h"

namespace game {

// Covers the way to the stage and back with the loading screen of a visit.
class BattleLoadingScreen : public Module {
public:
    explicit BattleLoadingScreen(Game& game)
        : Module(game) {
        const auto open = [this] { use<LoadingScreenMediator>().open(); };
        const auto close = [this] { use<LoadingScreenMediator>().close(); };
        observe(StartCharmBattleCmd::BEGIN, open);
        observe(StartCharmBattleCmd::COMPLETE, close);
        observe(FinishCharmBattleCmd::BEGIN, open);
        observe(FinishCharmBattleCmd::COMPLETE, close);
    }
};

}
