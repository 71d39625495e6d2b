/*
 * Counts what a visitor may still do today on each host's farm. A stored count holds only for the
 * day written in it, so on a new day the full limits apply without anything being reset.
 * spendPoint starts from what friendPoints returns and saves it less one.
 */
#include "server/model/FriendPoints.h"

#include "server/core/Calendar.h"
#include "server/model/Farm.h"

namespace server {

// A visitor's points on one farm, on the last day that they spent any.
struct PointsOfDay {
    Id host;
    std::string day;
    FriendPointsRecord left;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::host>("host"), member<&R::day>("day"),
                                         member<&R::left>("left")};
};

template <> struct Shelf<PointsOfDay> {
    static constexpr std::string_view KIND = "friendPoints";
    // Stored under the visitor by host, so a new day's record takes the place of the old one.
    static Id key(const PointsOfDay& points) { return points.host; }
};

FriendPointsRecord friendPoints(Call& call, const Id& visitor, const Id& host) {
    const auto stored = call.storage.find<PointsOfDay>(visitor, host);
    if (stored && stored->day == dayText(call.now())) return stored->left;
    const auto& daily = call.settings<FriendPointSettings>();
    return {visitor, FARM_ID, daily.help, daily.feed, call.data.settings.friendApRecover.writeMsg};
}

void spendPoint(Call& call, const Id& visitor, const Id& host, int FriendPointsRecord::* kind) {
    FriendPointsRecord left = friendPoints(call, visitor, host);
    // Registered before the check, so that a refusal also tells the game how many points are left.
    call.ifRefused.emplace_back(
        [=](Call& news) { news.answer.set("updatedFriendAp", friendPoints(news, visitor, host)); });
    if (left.*kind <= 0) throw Refusal{common::NOT_FOUND_FRIEND_AP};
    --(left.*kind);
    call.storage.save(visitor, PointsOfDay{host, dayText(call.now()), left});
    if (visitor == call.player) call.answer.set("updatedFriendAp", left);
}

}
