/*
 * Keeps a friendship as two links that mirror each other, one stored with each player.
 * setFriendState writes both through setSide, which stores or removes a link, adds the calling
 * player's own side to the answer and notifies the link's holder. The queries read one side only,
 * so they rely on both being changed together.
 */
#include "server/model/Friendship.h"

#include "server/model/FriendPoints.h"
#include "server/model/Outbox.h"
#include "server/model/WeeklyScore.h"

namespace server {

using namespace common;

namespace {

// What one player has sent, the other has received. Other states, such as ACCEPT and NONE, look
// the same from both sides.
FriendState otherSideOf(FriendState state) {
    if (state == FriendState::REQUEST_SEND) return FriendState::REQUEST_RECV;
    return state == FriendState::REQUEST_RECV ? FriendState::REQUEST_SEND : state;
}

void setSide(Call& call, const FriendLink& link) {
    const bool isOwn = link.userId == call.player;
    // NONE is never stored: friendState gives it when it finds no link.
    if (link.state == FriendState::NONE) {
        call.storage.remove(link.userId, link);
        if (isOwn) call.answer.add(Shelf<FriendLink>::lists(link).removed, link);
    } else {
        call.storage.save(link.userId, link);
        if (isOwn) addToAnswer(call, link);
    }
    notify(call, link.userId, link);
}

}

void Shelf<FriendLink>::addToAnswer(Call& call, const FriendLink& link) {
    // The link holds only ids, state and time. Name, level and score are looked up for each
    // answer, so they follow the friend's changes.
    const UserRecord other = call.encrypted(call.user(link.friendId));
    SocialFriendRecord record;
    record.friendId = link.friendId;
    record.userId = link.userId;
    record.updatedAt = dateText(link.since);
    record.state = link.state;
    record.name = other.name;
    record.thumbnailURL = other.thumbnailURL;
    record.level = other.level;
    record.score = weeklyScoreOf(call, link.friendId).score;
    record.friendAp = friendPoints(call, link.userId, link.friendId);
    record.loginAt = lastLoginOf(call, link.friendId);
    call.answer.add(lists(link).updated, record);
}

FriendState friendState(Call& call, const Id& userId, const Id& otherId) {
    return call.storage.find<FriendLink>(userId, otherId).value_or(FriendLink()).state;
}

bool areFriends(Call& call, const Id& userId, const Id& otherId) {
    return friendState(call, userId, otherId) == FriendState::ACCEPT;
}

std::vector<Id> friendsOf(Call& call, const Id& userId) {
    std::vector<Id> friends;
    for (const FriendLink& link : call.storage.all<FriendLink>(userId))
        if (link.state == FriendState::ACCEPT) friends.push_back(link.friendId);
    return friends;
}

void setFriendState(Call& call, const Id& userId, const Id& otherId, FriendState state) {
    setSide(call, {userId, otherId, state, call.now()});
    setSide(call, {otherId, userId, otherSideOf(state), call.now()});
}

}
