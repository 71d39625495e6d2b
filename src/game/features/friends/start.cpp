#include "game/features/friends/FriendListPanelMediator.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/features/friends/FriendRequestReminder.h"
#include "game/features/friends/ReturnHome.h"
#include "game/features/friends/SocialFriendWindowMediator.h"
#include "game/features/friends/WorldMap.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/friends/FriendInfoListProxy.h"

namespace game {

namespace {

// No social network hands out its friends, so every login starts from an empty list.
SequenceStep LoadSnsDataCmd(Game& game) {
    return [&game](const NextStep& next) {
        auto& friends = game.use<FriendInfoListProxy>();
        friends.update({});
        game.use<LoadOwnerDataCmd>().friendNum = friends.getTotalFriendNumPlusNPC();
        next();
    };
}

}

// FriendInfoListProxy follows the accepted ones of SocialFriendInfoProxy and orders them by bookmark and
// weekly score. The panel, the next friend and a name in a list lead to another farm by way of
// FriendListUIHandler; the search window and links load it themselves. A player's farm comes from the server
// (LoadFriendDataCmd). An NPC's is built on the device from assets/data/NPCFarmList.json (NpcFarmVisitCmd):
// time stands still there, and whoever changes its lists calls saveCurrentNpcFarm, whose snapshot the next
// visit shows. A script follows a link to a farm with "visit ADDRESS".
void startFriends(Game& game) {
    game.start<ReturnHome>();                 // the way home from another farm
    game.start<FriendListUIHandler>();        // the ways to another farm: by panel, name, next friend
    game.start<FriendSlotUIHandler>();        // a tap on a friend or an NPC in the panel
    game.start<FriendListPanelMediator>();    // the panel of neighbours and friends at the lower edge
    game.start<SocialFriendWindowMediator>(); // friend requests: asking, answering, parting
    game.start<FriendRequestReminder>();      // the search button wriggles while a request waits
    game.start<WorldMap>();                   // the world map, which nothing in the game opens
    game.use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::BEFORE_LOGIN, LoadSnsDataCmd(game));
}

}
