#pragma once
#include "common/records/types/Shop.h"
#include "game/model/TypeInfoProxy.h"

namespace game {

// Packs of candies for real money.
class CandyInfoListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    TypeList<common::CandyInfo> getCandyInfoList() const; // the opened ones, in shop order
};

// Sacks of gold for candies.
class GoldInfoListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    TypeList<common::GoldInfo> getGoldInfoList() const; // the opened ones, by id
};

// The shop's lucky draws.
class GotchaTypeListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    TypeList<common::GotchaType> getOpenedItemList() const; // in the order of the game data
};

// What friends can send each other.
class PresentTypeInfoProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::PresentType* getPresentInfo(const Id& id) const { return data().presentTypeList.find(id); }
    TypeList<common::PresentType> getAllPresentInfoList() const; // from id 1 up to the first missing id
};

// The rewards for 10, 20, 30 and 40 retweets.
class inviteFriendRewardListProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    const common::InviteGift* getRewardListById(const Id& id) const;
};

}
