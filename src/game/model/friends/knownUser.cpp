/*
 * Finds a name and picture for a user id by asking the player's own record, the friend list and
 * the farm's guests in turn.
 */
#include "game/model/friends/knownUser.h"

#include "game/lib/LocalizeManager.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

GuestInfo knownUser(Game& game, const Id& userId) {
    const auto& player = game.use<OwnerInfoProxy>();
    if (userId == player->userId) return {userId, player->name, player->thumbnailURL};
    // Asked before the guests, so a friend who is also a guest appears as in the friend list.
    if (const FriendInfo* known = game.use<FriendInfoListProxy>().getFriendInfoByUserId(userId))
        return {userId, known->name, known->thumbnailURL};
    if (const GuestInfo* guest = game.use<CurrentFarmGuestListProxy>().getGuestInfo(userId)) return *guest;
    return {userId, game.use<LocalizeManager>().getString("UNKNOWN_USER"), ""};
}

}
