/*
 * Sends OVER at the first tap on the player's own farm, then stays silent until a new load or
 * waitForTap() resets it.
 */
#include "game/features/quests/Homecoming.h"

#include "game/lib/NativeNotices.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"

namespace game {

Homecoming::Homecoming(Game& game)
    : Module(game) {
    observe(LoadOwnerDataCmd::BEGIN, [this] { isOver_ = false; });
    observe(NativeNotices::SELECT_FARM_TILE, [this] {
        if (isOver_ || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
        isOver_ = true;
        send(OVER);
    });
}

}
