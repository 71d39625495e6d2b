#pragma once
#include "common/records/SocialFriend.h"
#include "game/lib/Module.h"
#include "game/lib/NewestAnswers.h"

namespace game {

using common::FriendState;

// A record whose name and picture address are decrypted.
struct SocialFriendInfo : common::SocialFriendRecord {
    std::optional<std::int64_t> loginAtSec; // seconds since their last login, as of the answer
    int arrival = 0;                        // sort key: the newest answer first, each in its own order
};

// The player's friends, the requests between them and others, and whom the server recommends. Only the server
// changes a state.
class SocialFriendInfoProxy : public Module {
public:
    using Infos = std::vector<SocialFriendInfo>;

    static constexpr Notice<Infos> UPDATE{"SocialFriendInfoProxyUpdate"};
    // The records as they came, with only the members that they carried.
    static constexpr Notice<Infos> UPDATE_LIST{"SocialFriendInfoProxyUpdateList"};
    static constexpr Notice<> REMOVE_LIST{"SocialFriendInfoProxyRemoveList"};
    // For the friend list, which drops the same players.
    static constexpr Notice<std::vector<Id>> DROPPED{"SocialFriendInfoProxyDropped"};

    explicit SocialFriendInfoProxy(Game& game);

    // Each takes a list of an answer.
    void update(const Answer& all);
    void updateList(const Answer& changed);
    void removeList(const Answer& gone);
    void removeAllExceptRecommend();

    // Valid until the list changes.
    const SocialFriendInfo* getSocialFriendInfo(const Id& friendId) const;
    FriendState stateOf(const Id& friendId) const;
    Infos getListByState(FriendState state) const;
    bool checkRequest_Recv() const { return !getListByState(FriendState::REQUEST_RECV).empty(); }

private:
    SocialFriendInfo copyOf(const Answer& record) const;
    Infos merge(const Answer& list);
    void drop(const std::vector<Id>& friendIds);

    std::map<Id, SocialFriendInfo> infos_;
    int arrivals_ = 0;
    NewestAnswers<Id> newest_;
};

}
