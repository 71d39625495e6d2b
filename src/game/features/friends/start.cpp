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

void startFriends(Game& game) {
    game.start<ReturnHome>();
    game.start<FriendListUIHandler>();
    game.start<FriendSlotUIHandler>();
    game.start<FriendListPanelMediator>();
    game.start<SocialFriendWindowMediator>();
    game.start<FriendRequestReminder>();
    game.start<WorldMap>();
    game.use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::BEFORE_LOGIN, LoadSnsDataCmd(game));
}

}
