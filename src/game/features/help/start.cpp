#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/CurrentFarmGuestListProxy.h"

namespace game {

void startHelp(Game& game) {
    const auto LoadGuestInfoCmd = [&game](NextStep next) {
        game.use<CurrentFarmGuestListProxy>().load(next);
    };
    game.use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::AFTER_LOGIN, LoadGuestInfoCmd);
    game.use<LoadFriendDataCmd>().addStep(LoadGuestInfoCmd);
}

}
