/*
 * Holds a player's profile, the player's farm and a visitor's remaining actions there as plain
 * data. Each struct pairs its fields with their text names in a MEMBERS table, so a new field
 * needs a row there too. userId and farm ids tie the records together, and passTime moves a
 * profile's countdown on.
 */
#pragma once
#include "common/Record.h"

namespace common {

// A player's profile.
struct UserRecord {
    Id userId;
    std::string name, thumbnailURL; // encrypted in transit
    Id farmId;
    int level = 1;
    std::string externalId; // the farm's public id, used in links
    std::string state;      // welcome text
    bool tutorialDone = false;
    int petInvenNum = 0, itemInventorySlotNum = 0, decoInventorySlotNum = 0; // owned slots
    int inviteJoinNum = 0;
    bool loginBonus = false; // today's gift is due
    int dailyRewardCount = 0;
    bool socialFriendOn = true;
    // Empty means that there is no countdown, which is not the same as one that has reached 0.
    std::optional<int> remainTempInvenExpireTime, remainRemoveTime, remainingBlockEnd;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::farmId>("farmId"),
        member<&R::level>("level"),
        member<&R::externalId>("externalId"),
        member<&R::state>("state"),
        member<&R::tutorialDone>("tutorialDone"),
        member<&R::petInvenNum>("petInvenNum"),
        member<&R::itemInventorySlotNum>("itemInventorySlotNum"),
        member<&R::decoInventorySlotNum>("decoInventorySlotNum"),
        member<&R::inviteJoinNum>("inviteJoinNum"),
        member<&R::loginBonus>("loginBonus"),
        member<&R::dailyRewardCount>("dailyRewardCount"),
        member<&R::socialFriendOn>("socialFriendOn"),
        member<&R::remainTempInvenExpireTime>("remainTempInvenExpireTime"),
        member<&R::remainRemoveTime>("remainRemoveTime"),
        member<&R::remainingBlockEnd>("remainingBlockEnd"),
    };
};

// Takes the elapsed seconds off the countdown in place, through a reference, and stops at 0: 100
// less 30 leaves 70, while 20 less 30 leaves 0. An empty countdown stays empty, and the other two
// remaining times are left as they are.
inline void passTime(UserRecord& user, int seconds) {
    if (auto& remain = user.remainTempInvenExpireTime) *remain = *remain > seconds ? *remain - seconds : 0;
}

// A player's farm.
struct FarmRecord {
    Id farmId, userId;
    int farmSize = 10; // tiles a side
    int farmType = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::farmId>("farmId"),
        member<&R::userId>("userId"),
        member<&R::farmSize>("farmSize"),
        member<&R::farmType>("farmType"),
    };
};

// What a visitor may still do on a farm today.
struct FriendPointsRecord {
    Id userId, targetFarmId;
    // Counts still left, so the default of 0 allows nothing.
    int help = 0, feed = 0, writeMsg = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"), member<&R::targetFarmId>("targetFarmId"), member<&R::help>("help"),
        member<&R::feed>("feed"),     member<&R::writeMsg>("writeMsg"),
    };
};

}
