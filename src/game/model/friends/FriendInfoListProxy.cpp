/*
 * Joins imported friends and those made in the game into one vector, which serves lookups by
 * position and by id. SocialFriendInfoProxy's notices add, replace or remove entries, and each
 * join also asks the server for scores. That answer fills in logins and scores, reloads the
 * bookmarks and sorts, so order and ranks are settled only once it has come. Entries from the two
 * sources are told apart by `isSocial`: an imported friend is neither overwritten nor removed by a
 * social record.
 */
#include "game/model/friends/FriendInfoListProxy.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/BookmarkInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"

#include <algorithm>

namespace game {

using Scores = std::vector<common::FriendScoreRecord>;

namespace {

// Without ids the server answers for all friends.
struct FriendScoreListCmd : BaseLanholmApiCmd {
    explicit FriendScoreListCmd(const std::vector<Id>& friendList)
        : BaseLanholmApiCmd("getFriendScoreList.php", {{"userId", PLAYER}, {"friendList", friendList}}) {
        appliesAnswer = false;
        beforeDispatch = [](Game& game, const Answer& answer) {
            const auto scores = answer.get<Scores>("friendScoreList");
            game.use<FriendInfoListProxy>().updateLastLoginList(scores);
            game.use<FriendInfoListProxy>().updateScoreList(scores);
        };
    }
};

// Members that the record lacks become empty or 0. `isSocial` keeps its default of true, and
// `class_` stays unset until the next sort.
FriendInfo friendInfoOf(const SocialFriendInfo& social) {
    return {.userId = social.friendId,
            .name = social.name.value_or(""),
            .thumbnailURL = social.thumbnailURL.value_or(""),
            .score = social.score.value_or(0),
            .level = social.level.value_or(0),
            .friendAp = social.friendAp,
            .loginAt = social.loginAt.value_or("")};
}

}

FriendInfoListProxy::FriendInfoListProxy(Game& game)
    : Module(game) {
    observe(SocialFriendInfoProxy::UPDATE, [this](const SocialFriendInfoProxy::Infos& all) {
        isComplete_ = true;
        join(all);
    });
    observe(SocialFriendInfoProxy::UPDATE_LIST,
            [this](const SocialFriendInfoProxy::Infos& changed) { join(changed); });
    observe(SocialFriendInfoProxy::DROPPED,
            [this](const std::vector<Id>& ids) { removeListBySocialFriend(ids); });
    observe(GameTimer::NEW_DAY, [this] { loadScores(); }); // what the player may do on their farms is renewed
    auto& answers = use<DispatchResponseCmd>();
    answers.on(DispatchResponseCmd::CHANGES, "friendScoreList",
               [this](const Answer& scores) { updateScoreList(scores.as<Scores>()); });
    answers.on(DispatchResponseCmd::CHANGES, "updatedFriendAp",
               [this](const Answer& points) { updateFriendAp(points.as<common::FriendPointsRecord>()); });
}

// Neither sorts nor asks for scores: the imported order stands until a score answer comes.
void FriendInfoListProxy::update(std::vector<FriendInfo> imported) {
    friends_ = std::move(imported);
    isComplete_ = false;
}

void FriendInfoListProxy::loadScores() const { runCmd(FriendScoreListCmd(getUserIdList())); }

// New friends stand last until the scores have come, whose answer sorts the list.
void FriendInfoListProxy::join(const std::vector<SocialFriendInfo>& socialFriends) {
    loadScores();
    for (const SocialFriendInfo& social : socialFriends) {
        if (social.state != FriendState::ACCEPT) {
            removeListBySocialFriend({social.friendId}); // they may have been friends until now
            continue;
        }
        // A friend who is already in the list as imported keeps that entry. A social one is
        // replaced whole, so their rank is unset until the next sort.
        const FriendInfo info = friendInfoOf(social);
        FriendInfo* known = find(info.userId);
        if (!known)
            friends_.push_back(info);
        else if (known->isSocial)
            *known = info;
    }
}

void FriendInfoListProxy::removeListBySocialFriend(const std::vector<Id>& userIds) {
    for (const Id& userId : userIds) {
        // Passes over strangers and imported friends. It also makes sure that the search below
        // finds an entry, as erasing the end iterator is undefined; an id given twice is skipped
        // the second time.
        if (!isSocialFriend(userId)) continue;
        friends_.erase(std::ranges::find(friends_, userId, &FriendInfo::userId));
        use<BookmarkInfoListProxy>().removeBookMarkList(userId);
    }
}

// Rows of strangers are ignored, and a row without a score or points leaves the held value alone.
void FriendInfoListProxy::updateScoreList(const Scores& scores) {
    for (const auto& row : scores) {
        FriendInfo* info = find(row.userId);
        if (info && row.score) info->score = *row.score;
        if (info && row.friendAp) info->friendAp = row.friendAp;
    }
    // Must come before the sort, which puts friends into groups by these marks.
    use<BookmarkInfoListProxy>().loadBookmarkData();
    sortFriendList();
}

void FriendInfoListProxy::updateLastLoginList(const Scores& scores) {
    // Goes by the friends, not the rows, so a friend without a row keeps the login time they had.
    for (FriendInfo& info : friends_) {
        const auto row = std::ranges::find(scores, info.userId, &common::FriendScoreRecord::userId);
        if (row != scores.end()) info.loginAt = row->loginAt;
    }
}

void FriendInfoListProxy::updateFriendAp(const common::FriendPointsRecord& points) {
    // Does nothing when the owner of the farm on screen isn't in the list.
    if (FriendInfo* host = find(use<CurrentUserInfoProxy>()->userId)) host->friendAp = points;
}

// Both steps are stable, so friends with equal scores keep their order, yet each gets a rank of
// their own. With A 10 and B 50 bookmarked, C 70 and D 70 not, the list becomes B, A, C, D with
// the ranks 1, 2, 1, 2.
void FriendInfoListProxy::sortFriendList() {
    const auto& bookmarks = use<BookmarkInfoListProxy>();
    const auto others = std::stable_partition(friends_.begin(), friends_.end(), [&](const FriendInfo& info) {
        return bookmarks.isBookMark(info.userId);
    });
    // The spans look into `friends_` itself, so sorting them and setting ranks changes the list in
    // place.
    for (const auto group : {std::span(friends_.begin(), others), std::span(others, friends_.end())}) {
        std::ranges::stable_sort(group, std::greater(), &FriendInfo::score);
        int rank = 0;
        for (FriendInfo& info : group) info.class_ = ++rank;
    }
}

// Null for a position outside the list. Position 0 is such a one: the range becomes 1 to 0, which
// is empty.
const FriendInfo* FriendInfoListProxy::getFriendInfo(int position) const {
    const auto one = getFriendList(position, position);
    return one.empty() ? nullptr : one.data();
}

// Both ends are included. Of 5 friends, 4 to 8 is cut to 4 to 5, which are the indexes 3 and 4.
std::span<const FriendInfo> FriendInfoListProxy::getFriendList(int first, int last) const {
    first = std::max(first, 1);
    last = std::min(last, getTotalFriendNum());
    if (first > last) return {};
    return {friends_.begin() + first - 1, friends_.begin() + last};
}

const FriendInfo* FriendInfoListProxy::getFriendInfoByUserId(const Id& userId) const {
    // A stranger's position is 0, for which getFriendInfo returns null.
    return getFriendInfo(getFriendNumByUserId(userId));
}

int FriendInfoListProxy::getFriendNumByUserId(const Id& userId) const {
    const auto found = std::ranges::find(friends_, userId, &FriendInfo::userId);
    return found == friends_.end() ? 0 : static_cast<int>(found - friends_.begin()) + 1;
}

FriendInfo* FriendInfoListProxy::find(const Id& userId) {
    const auto found = std::ranges::find(friends_, userId, &FriendInfo::userId);
    return found == friends_.end() ? nullptr : &*found;
}

// False for strangers as well as for imported friends.
bool FriendInfoListProxy::isSocialFriend(const Id& userId) const {
    const FriendInfo* info = getFriendInfoByUserId(userId);
    return info && info->isSocial;
}

int FriendInfoListProxy::getTotalFriendNumPlusNPC() const {
    return getTotalFriendNum() + use<NpcFarmListProxy>().getTotalNpcFarmNum();
}

std::vector<Id> FriendInfoListProxy::getUserIdList() const {
    std::vector<Id> ids;
    for (const FriendInfo& info : friends_) ids.push_back(info.userId);
    return ids;
}

std::vector<Id> FriendInfoListProxy::getAppFriendUserIdList() const {
    std::vector<Id> ids = getUserIdList();
    // The ids come from the list itself, so none is a stranger and what remains is the imported
    // friends.
    std::erase_if(ids, [this](const Id& userId) { return isSocialFriend(userId); });
    return ids;
}

}
