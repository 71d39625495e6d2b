#include "game/features/help/FriendFarmHelpHandler.h"
#include "game/features/help/GuestWatcher.h"

namespace game {

void startHelp(Game& game) {
    game.start<GuestWatcher>();
    game.start<FriendFarmHelpHandler>();
}

}
