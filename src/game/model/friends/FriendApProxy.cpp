/*
 * Holds one points record. A full answer replaces it, an answer to a help may only lower `help`,
 * and both ways end in UPDATE.
 */
#include "game/model/friends/FriendApProxy.h"

#include "game/lib/DispatchResponseCmd.h"

namespace game {

using common::FriendPointsRecord;

FriendApProxy::FriendApProxy(Game& game)
    : Module(game) {
    auto& answers = use<DispatchResponseCmd>();
    for (const auto about : {DispatchResponseCmd::VISIT, DispatchResponseCmd::CHANGES})
        answers.on(about, "updatedfriendAp",
                   [this](const Answer& points) { update(points.as<FriendPointsRecord>()); });
    // Differs from the name above only in the capital F, and goes through updateInfo.
    answers.on(DispatchResponseCmd::CHANGES, "updatedFriendAp",
               [this](const Answer& points) { updateInfo(points.as<FriendPointsRecord>()); });
}

void FriendApProxy::update(const FriendPointsRecord& points) {
    points_ = points;
    hasPoints_ = true;
    send(UPDATE);
}

void FriendApProxy::updateInfo(FriendPointsRecord points) {
    // With 3 held and 5 arriving, 3 stays. The first record has nothing to be held against.
    if (hasPoints_) points.help = std::min(points.help, points_.help);
    update(points);
}

}
