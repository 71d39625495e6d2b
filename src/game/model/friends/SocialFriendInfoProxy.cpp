/*
 * Keeps one record for each user id and tells others what changed. A login's list replaces all
 * records, later lists are merged into them or remove some, and `newest_` is asked about each
 * record before it counts. Merging completes the held record but passes on the fresh one. Removals
 * go through `drop`, whose DROPPED notice keeps the friend list in step.
 */
#include "game/model/friends/SocialFriendInfoProxy.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/model/TimeTexts.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

namespace {

// The fresh record, with what it doesn't carry taken from the held one.
SocialFriendInfo completed(SocialFriendInfo fresh, const SocialFriendInfo& held) {
    // Takes the fresh value if there is one, else the held one. A fresh level of 0 still counts as
    // a value. Members not named below, such as `state`, come from the fresh record.
    const auto keep = [&](auto... members) {
        ((fresh.*members = fresh.*members ? fresh.*members : held.*members), ...);
    };
    using Info = SocialFriendInfo;
    // `loginAt` and `loginAtSec` stay a pair: copyOf sets the second only if the record has the
    // first.
    keep(&Info::masterPet, &Info::name, &Info::thumbnailURL, &Info::level, &Info::score, &Info::friendAp,
         &Info::loginAt, &Info::loginAtSec);
    return fresh;
}

}

SocialFriendInfoProxy::SocialFriendInfoProxy(Game& game)
    : Module(game) {
    using Dispatch = DispatchResponseCmd;
    auto& answers = use<Dispatch>();
    answers.on(Dispatch::LOGIN, "updatedSocialFriends", [this](const Answer& all) { update(all); });
    answers.on(Dispatch::CHANGES, "updatedSocialFriends", [this](const Answer& some) { updateList(some); });
    answers.on(Dispatch::CHANGES, "removedSocialFriends", [this](const Answer& gone) { removeList(gone); });
}

void SocialFriendInfoProxy::update(const Answer& all) {
    // Without a list, the held records stay and no notice goes out.
    if (!all) return;
    infos_.clear();
    newest_.reset(all);
    // The merge runs before the notice is sent, so observers find the map already filled.
    send(UPDATE, merge(all));
}

void SocialFriendInfoProxy::updateList(const Answer& changed) { send(UPDATE_LIST, merge(changed)); }

void SocialFriendInfoProxy::removeList(const Answer& gone) {
    std::vector<Id> friendIds;
    for (const auto& record : gone.as<std::vector<common::SocialFriendRecord>>())
        if (newest_.accept(record.friendId, gone)) friendIds.push_back(record.friendId);
    drop(friendIds);
    send(REMOVE_LIST);
}

void SocialFriendInfoProxy::removeAllExceptRecommend() {
    // The ids are gathered first because `drop` erases from the map that this loop walks. Unlike
    // removeList, this sends no REMOVE_LIST.
    std::vector<Id> friendIds;
    for (const auto& [friendId, info] : infos_)
        if (info.state != FriendState::RECOMMEND) friendIds.push_back(friendId);
    drop(friendIds);
}

const SocialFriendInfo* SocialFriendInfoProxy::getSocialFriendInfo(const Id& friendId) const {
    const auto found = infos_.find(friendId);
    return found == infos_.end() ? nullptr : &found->second;
}

FriendState SocialFriendInfoProxy::stateOf(const Id& friendId) const {
    const SocialFriendInfo* info = getSocialFriendInfo(friendId);
    return info ? info->state : FriendState::NONE;
}

// Returns copies in the order of their ids; whoever wants the newest first must sort by `arrival`.
SocialFriendInfoProxy::Infos SocialFriendInfoProxy::getListByState(FriendState state) const {
    Infos list;
    for (const auto& [friendId, info] : infos_)
        if (info.state == state) list.push_back(info);
    return list;
}

SocialFriendInfo SocialFriendInfoProxy::copyOf(const Answer& record) const {
    SocialFriendInfo info{record.as<common::SocialFriendRecord>(), {}};
    for (std::optional<std::string>* text : {&info.name, &info.thumbnailURL})
        if (*text) *text = game().app().aesCrypt().decrypt(**text);
    if (info.loginAt) info.loginAtSec = use<TimeTexts>().getLastLoginSec(*info.loginAt);
    return info;
}

SocialFriendInfoProxy::Infos SocialFriendInfoProxy::merge(const Answer& list) {
    Infos merged;
    const auto records = list.records();
    // Counts down by whole answers and up within one. A first answer of 3 records gets -3, -2, -1
    // and a next one of 2 gets -5, -4, so ascending order puts the newest answer first.
    int arrival = arrivals_ -= static_cast<int>(records.size());
    for (const Answer& record : records) {
        const SocialFriendInfo fresh = copyOf(record);
        if (!newest_.accept(fresh.friendId, list)) continue;
        // Creates an empty record for a new id, from which `completed` then has nothing to take.
        SocialFriendInfo& held = infos_[fresh.friendId];
        held = completed(fresh, held);
        held.arrival = arrival++;
        merged.push_back(fresh);
    }
    return merged;
}

void SocialFriendInfoProxy::drop(const std::vector<Id>& friendIds) {
    for (const Id& friendId : friendIds) infos_.erase(friendId);
    send(DROPPED, friendIds);
}

}
