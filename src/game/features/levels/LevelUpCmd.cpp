#include "game/features/levels/LevelUpCmd.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"

namespace game {

LevelUpCmd::LevelUpCmd()
    : BaseLanholmApiCmd("levelUp.php", {{"userId", PLAYER}}) {
    appliesAnswer = false; // every dispatch would ask for the level again
    beforeDispatch = [](Game& game, const Answer& answer) {
        // A beginner's ripe crops begin to wither with some level, as if they had ripened just now.
        game.use<DispatchResponseCmd>().applyMember(answer, "updatedFields");
        if (answer["updatedItems"]) applyUser(game, answer);
        applyPostboxes(game, answer);
    };
}

}
