#include "game/features/levels/LevelUpCmd.h"

#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"

namespace game {

LevelUpCmd::LevelUpCmd()
    : BaseLanholmApiCmd("levelUp.php", {{"userId", PLAYER}}) {
    appliesAnswer = appliesReloadInfo = false; // every dispatch would ask for the level again
    beforeDispatch = [](Game& game, const Answer& answer) {
        if (answer["updatedItems"]) applyUser(game, answer);
        applyPostboxes(game, answer);
    };
}

}
