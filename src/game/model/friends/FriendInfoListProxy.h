#pragma once
#include "common/records/FriendScore.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

#include <span>

namespace game {

struct SocialFriendInfo;

// One of the player's friends.
struct FriendInfo {
    Id userId;
    std::string name = {}, thumbnailURL = {};
    int score = 0, level = 0;
    std::optional<common::FriendPointsRecord> friendAp = {}; // what the player may still do on their farm
    std::string loginAt = {};
    bool isSocial = true;           // false: imported from a social network
    std::optional<int> class_ = {}; // rank among the bookmarked friends or among the others, once sorted
};

// The player's friends in the order in which screens show them: the bookmarked ones first, each group by its
// weekly score. Positions count from 1; pointers are valid until the list changes.
class FriendInfoListProxy : public Module {
public:
    explicit FriendInfoListProxy(Game& game);

    // Starts anew with the imported friends; those made in the game join with the login.
    void update(std::vector<FriendInfo> imported);
    // Removes their bookmarks, too.
    void removeListBySocialFriend(const std::vector<Id>& userIds);
    void loadScores() const; // and what the player may still do on friends' farms
    void updateScoreList(const std::vector<common::FriendScoreRecord>& scores);
    void updateLastLoginList(const std::vector<common::FriendScoreRecord>& scores);
    // For the friend whose farm is on screen.
    void updateFriendAp(const common::FriendPointsRecord& points);
    void sortFriendList();

    // False from the start of a login until its answer: the list says nothing about who is a friend then.
    bool isComplete() const { return isComplete_; }
    const std::vector<FriendInfo>& getInfoList() const { return friends_; }
    const FriendInfo* getFriendInfo(int position) const;
    // Positions beyond the list are left out.
    std::span<const FriendInfo> getFriendList(int first, int last) const;
    const FriendInfo* getFriendInfoByUserId(const Id& userId) const;
    int getFriendNumByUserId(const Id& userId) const; // the position; 0 for a stranger
    bool isSocialFriend(const Id& userId) const;
    int getTotalFriendNum() const { return static_cast<int>(friends_.size()); }
    int getTotalFriendNumPlusNPC() const;
    std::vector<Id> getUserIdList() const;
    std::vector<Id> getAppFriendUserIdList() const; // friends imported from a social network

    // The friend panel's slot of the friend visited last by way of FriendListUIHandler.
    int getVisitFriendNum() const { return visitFriendaNum_; }
    void setVisitFriendNum(int slot) { visitFriendaNum_ = slot; }

private:
    void join(const std::vector<SocialFriendInfo>& socialFriends);
    FriendInfo* find(const Id& userId);

    std::vector<FriendInfo> friends_;
    bool isComplete_ = false;
    int visitFriendaNum_ = 0;
};

}
