#pragma once
#include "common/records/types/Rows.h"

namespace common {

// A breed that can come out of a box.
struct BoxContent {
    Id petTypeId;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petTypeId>("petTypeId"),
    };
};

// A mystery box: a lamb of the breed `petTypeId` becomes one of `changeTo` when it has grown up.
struct MysteryBoxType {
    Id petTypeId;
    std::vector<BoxContent> changeTo;

    static constexpr auto KEY = &MysteryBoxType::petTypeId;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petTypeId>("petTypeId"),
        member<&R::changeTo>("changeTo"),
    };
};

// The price of candies in the store.
struct CandyCost {
    double KRW = 0, USD = 0, JPY = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::KRW>("KRW"),
        member<&R::USD>("USD"),
        member<&R::JPY>("JPY"),
    };
};

// A pack of candies for real money.
struct CandyInfo {
    Id id;
    std::string name;
    bool opened = false;
    int shopOrder = 100, candyNum = 0, bonusCandy = 0;
    CandyCost cost;
    std::optional<std::string> naverProductCode;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::candyNum>("candyNum"),
        member<&R::bonusCandy>("bonusCandy"),
        member<&R::cost>("cost"),
        member<&R::naverProductCode>("naverProductCode"),
    };
};

// A sack of gold for candies.
struct GoldInfo {
    Id id;
    std::string name;
    bool opened = false;
    int goldNum = 0, cost = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),           member<&R::name>("name"), member<&R::opened>("opened"),
        member<&R::goldNum>("goldNum"), member<&R::cost>("cost"),
    };
};

// A possible prize of a gotcha.
struct GotchaContent {
    Attr type = Attr::UNKNOWN;
    Id id;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// A gotcha: a box with a lamb whose breed is drawn when it has grown up.
struct GotchaType {
    Id id;
    std::string name, description;
    bool opened = false;
    int cost = 0;
    std::vector<PriceRow> buyPrice;
    std::vector<UnlockPriceRow> unlockPrice;
    bool useTicket = false;
    std::vector<GotchaContent> changeTo;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::opened>("opened"),
        member<&R::cost>("cost"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::useTicket>("useTicket"),
        member<&R::changeTo>("changeTo"),
    };
};

// A present for another player.
struct PresentType {
    Id id, itemTypeId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::itemTypeId>("itemTypeId"),
        member<&R::num>("num"),
    };
};

// A bonus for buying candies.
struct ChargeBonusType {
    Id id;
    std::string name, rewardText;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::rewardText>("rewardText"),
    };
};

// What is given for enough retweets.
struct InviteGift {
    Attr type = Attr::UNKNOWN;
    Id typeId;
    std::string description;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::typeId>("typeId"),
        member<&R::description>("description"),
    };
};

// A tier of the retweet event; its id is the number of retweets.
struct InviteReward {
    Id id;
    InviteGift reward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::reward>("reward"),
    };
};

}
