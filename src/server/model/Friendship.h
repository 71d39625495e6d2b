#pragma once
#include "common/records/SocialFriend.h"
#include "server/model/Presence.h"

namespace server {

using common::FriendState;

// One side of a friendship, or of a request for one. The other player holds the other side.
struct FriendLink {
    Id userId, friendId;
    FriendState state = FriendState::NONE;
    std::int64_t since = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::friendId>("friendId"),
        member<&R::state>("state"),
        member<&R::since>("since"),
    };
};

template <> struct Shelf<FriendLink> {
    static constexpr std::string_view KIND = "friendLink";
    static Id key(const FriendLink& link) { return link.friendId; }
    static ChangeLists lists(const FriendLink&) { return {"updatedSocialFriends", "removedSocialFriends"}; }
    static void addToAnswer(Call& call, const FriendLink& link);
};

FriendState friendState(Call& call, const Id& userId, const Id& otherId);
bool areFriends(Call& call, const Id& userId, const Id& otherId);
std::vector<Id> friendsOf(Call& call, const Id& userId);

// Stores both sides of a link, with the state as `userId` sees it; NONE ends it. Both players learn of it.
void setFriendState(Call& call, const Id& userId, const Id& otherId, FriendState state);

}
