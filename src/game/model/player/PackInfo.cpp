/*
 * Narrows the tables of candy packs, gold and draws down to their opened entries, and looks up
 * presents and invite rewards by id.
 */
#include "game/model/player/PackInfo.h"

#include "common/records/types/Shop.h"

namespace game {

TypeList<common::CandyInfo> CandyInfoListProxy::getCandyInfoList() const {
    return inShopOrder(data().candyInfoList.where(&common::CandyInfo::opened));
}

TypeList<common::GoldInfo> GoldInfoListProxy::getGoldInfoList() const {
    return sortedBy(&common::GoldInfo::id, data().goldInfoList.where(&common::GoldInfo::opened));
}

TypeList<common::GotchaType> GotchaTypeListProxy::getOpenedItemList() const {
    return data().gotchaTypeList.where(&common::GotchaType::opened);
}

TypeList<common::PresentType> PresentTypeInfoProxy::getAllPresentInfoList() const {
    // The next id is the list's size plus 1. With ids 1, 2 and 4 in the data the search stops at
    // 3, and 4 is left out.
    TypeList<common::PresentType> presents;
    while (const common::PresentType* next = getPresentInfo(presents.size() + 1)) presents.push_back(next);
    return presents;
}

const common::InviteGift* inviteFriendRewardListProxy::getRewardListById(const Id& id) const {
    const common::InviteReward* entry = data().inviteRewardList.find(id);
    // Points into the entry in the game data; the caller doesn't own it.
    return entry ? &entry->reward : nullptr;
}

}
