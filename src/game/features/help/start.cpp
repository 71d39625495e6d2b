#include "game/features/help/FriendFarmHelpHandler.h"
#include "game/features/help/GuestWatcher.h"

namespace game {

// A tap on another farm that passes the usual guards becomes the notice ON_OTHER_FARM of PetSelectHandler
// or SlotSelectHandler. It is answered here with a bath, milk or a revived crop, for one of the day's
// points on that farm (FriendApProxy, server/model/FriendPoints.h). On an NPC's farm the server only
// counts the help, and the game changes the farm itself. The helped pet or field carries its helper's id
// and shows their picture (ui/FriendThumb, named by the guest list) until its owner taps it.
//
// What one player leaves for another (the mark of a help, a call against a wolf, the report of a thief) is
// a request: common/records/Request.h lists the types, model/friends/RequestLists.h and
// server/model/Requests.h hold them.
void startHelp(Game& game) {
    game.start<GuestWatcher>();          // who visits the farm on screen, and what they have done there
    game.start<FriendFarmHelpHandler>(); // helping on another farm: bath, milk, a withered crop
}

}
