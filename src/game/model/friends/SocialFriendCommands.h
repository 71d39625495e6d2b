/*
 * Builds the requests that ask for, accept, refuse or end a friendship, fetch recommendations, or
 * switch the feature on or off. The first four differ only in their endpoint and share
 * SocialFriendCmd's two parameters. The last two set `appliesAnswer` to false: one leaves the
 * merging to its sender, the other deals with the answer in `beforeDispatch`.
 */
#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

// Commands that change how the player stands to another. All are sent with `{.busy = true}`.
struct SocialFriendCmd : BaseLanholmApiCmd {
    // The sender is filled in as PLAYER, so callers give only the other user's id.
    SocialFriendCmd(const char* endpoint, const Id& friendId)
        : BaseLanholmApiCmd(endpoint, {{"userId", PLAYER}, {"friendId", friendId}}) {}
};

struct RequestSocialFriendCmd : SocialFriendCmd {
    explicit RequestSocialFriendCmd(const Id& friendId)
        : SocialFriendCmd("requestSocialFriend.php", friendId) {}
};
struct AcceptSocialFriendCmd : SocialFriendCmd {
    explicit AcceptSocialFriendCmd(const Id& friendId)
        : SocialFriendCmd("acceptSocialFriend.php", friendId) {}
};
struct RejectSocialFriendCmd : SocialFriendCmd {
    explicit RejectSocialFriendCmd(const Id& friendId)
        : SocialFriendCmd("rejectSocialFriend.php", friendId) {}
};
struct RemoveSocialFriendCmd : SocialFriendCmd {
    explicit RemoveSocialFriendCmd(const Id& friendId)
        : SocialFriendCmd("removeSocialFriend.php", friendId) {}
};

// Whoever sends this command merges the answer's "updatedSocialFriends" into SocialFriendInfoProxy.
struct GetRecmSocialFriendListCmd : BaseLanholmApiCmd {
    explicit GetRecmSocialFriendListCmd(const std::vector<Id>& appFriends)
        : BaseLanholmApiCmd("getRecmSocialFriendList.php",
                            {{"userId", PLAYER}, {"appFriendIdList", appFriends}}) {
        appliesAnswer = false;
    }
};

// Takes common::SocialFriend::ON or OFF. Switching off ends all friendships.
struct UpdateOwnerSocialFriendOnCmd : BaseLanholmApiCmd {
    explicit UpdateOwnerSocialFriendOnCmd(int socialFriendOn)
        : BaseLanholmApiCmd("updateSocialFriendOn.php",
                            {{"userId", PLAYER}, {"socialFriendOn", socialFriendOn}}) {
        appliesAnswer = false;
        beforeDispatch = [](Game& game, const Answer& answer) {
            applyUser(game, answer);
            // Pending requests go as well, since only recommendations are kept. The DROPPED notice
            // that follows takes the friends off FriendInfoListProxy and removes their bookmarks.
            if (answer.get<bool>("removeSocialFriendAll"))
                game.use<SocialFriendInfoProxy>().removeAllExceptRecommend();
        };
    }
};

}
