#pragma once
#include "common/records/User.h"

namespace common {

// How a player stands to another, seen from the first. NONE comes only with a removal.
enum class FriendState { NONE, RECOMMEND, REQUEST_SEND, REQUEST_RECV, ACCEPT };
inline constexpr std::string_view FRIEND_STATES[] = {"none", "recommend", "request_send", "request_recv",
                                                     "accept"};
constexpr std::span<const std::string_view> namesOf(FriendState) { return FRIEND_STATES; }

// Another player as a friend, or as one who may become one. A change may leave out the optional members.
struct SocialFriendRecord {
    Id friendId, userId;
    std::string updatedAt;
    FriendState state = FriendState::NONE;
    std::optional<JsonText> masterPet;
    std::optional<std::string> name, thumbnailURL; // encrypted in transit
    std::optional<int> level, score;
    std::optional<FriendPointsRecord> friendAp;
    std::optional<std::string> loginAt;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::friendId>("friendId"),
        member<&R::userId>("userId"),
        member<&R::updatedAt>("updatedAt"),
        member<&R::state>("state"),
        member<&R::masterPet>("masterPet"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::level>("level"),
        member<&R::score>("score"),
        member<&R::friendAp>("friendAp"),
        member<&R::loginAt>("loginAt"),
    };
};

}
