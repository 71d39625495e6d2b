#pragma once
#include "common/Record.h"

namespace common {

// A player, as the server introduces them.
struct UserRecord {
    Id userId;
    std::string name, thumbnailURL; // enciphered on the road
    Id farmId;
    int level = 1;
    std::string externalId; // the farm's address word
    std::string state;      // welcome text
    bool tutorialDone = false;
    int petInvenNum = 0, itemInventorySlotNum = 0, decoInventorySlotNum = 0; // owned slots
    int inviteJoinNum = 0;
    bool loginBonus = false; // today's gift is due
    int dailyRewardCount = 0;
    bool socialFriendOn = true;
    std::optional<int> remainTempInvenExpireTime, remainRemoveTime, remainingBlockEnd;

    static constexpr Member MEMBERS[] = {
        member<&UserRecord::userId>("userId"),
        member<&UserRecord::name>("name"),
        member<&UserRecord::thumbnailURL>("thumbnailURL"),
        member<&UserRecord::farmId>("farmId"),
        member<&UserRecord::level>("level"),
        member<&UserRecord::externalId>("externalId"),
        member<&UserRecord::state>("state"),
        member<&UserRecord::tutorialDone>("tutorialDone"),
        member<&UserRecord::petInvenNum>("petInvenNum"),
        member<&UserRecord::itemInventorySlotNum>("itemInventorySlotNum"),
        member<&UserRecord::decoInventorySlotNum>("decoInventorySlotNum"),
        member<&UserRecord::inviteJoinNum>("inviteJoinNum"),
        member<&UserRecord::loginBonus>("loginBonus"),
        member<&UserRecord::dailyRewardCount>("dailyRewardCount"),
        member<&UserRecord::socialFriendOn>("socialFriendOn"),
        member<&UserRecord::remainTempInvenExpireTime>("remainTempInvenExpireTime"),
        member<&UserRecord::remainRemoveTime>("remainRemoveTime"),
        member<&UserRecord::remainingBlockEnd>("remainingBlockEnd"),
    };
};

// A farm: the ground on which everything stands.
struct FarmRecord {
    Id farmId, userId;
    int farmSize = 10; // tiles a side
    int farmType = 0;

    static constexpr Member MEMBERS[] = {
        member<&FarmRecord::farmId>("farmId"),
        member<&FarmRecord::userId>("userId"),
        member<&FarmRecord::farmSize>("farmSize"),
        member<&FarmRecord::farmType>("farmType"),
    };
};

// What a visitor may still do on a farm today.
struct FriendPointsRecord {
    Id userId, targetFarmId;
    int help = 0, feed = 0, writeMsg = 0;

    static constexpr Member MEMBERS[] = {
        member<&FriendPointsRecord::userId>("userId"),
        member<&FriendPointsRecord::targetFarmId>("targetFarmId"),
        member<&FriendPointsRecord::help>("help"),
        member<&FriendPointsRecord::feed>("feed"),
        member<&FriendPointsRecord::writeMsg>("writeMsg"),
    };
};

}
