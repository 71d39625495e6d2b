#pragma once
#include "server/core/Call.h"

namespace server {

using common::FriendPointsRecord;

// What a visitor may do on each farm in a day.
struct FriendPointSettings {
    static constexpr const char* FILE = "friendPoints.json";

    int help = 0, feed = 0; // the limit for guestbook lines is in the game data

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::help>("help"), member<&R::feed>("feed")};
};

// How many points of each kind the visitor can still spend today on the host's farm.
FriendPointsRecord friendPoints(Call& call, const Id& visitor, const Id& host);

// Spends a point, or refuses: `spendPoint(call, call.player, host, &FriendPointsRecord::feed)`. If the
// visitor is the player, the answer says what is left.
void spendPoint(Call& call, const Id& visitor, const Id& host, int FriendPointsRecord::* kind);

}
