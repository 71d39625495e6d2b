#pragma once
#include "common/records/User.h"

namespace common {

// How a friend is doing this week, and what the player may still do on their farm today.
struct FriendScoreRecord {
    Id userId;
    std::optional<int> score;
    std::optional<FriendPointsRecord> friendAp;
    std::string loginAt;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::score>("score"),
        member<&R::friendAp>("friendAp"),
        member<&R::loginAt>("loginAt"),
    };
};

}
