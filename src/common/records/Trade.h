#pragma once
#include "common/Record.h"

namespace common {

struct TradeOfferEntry {
    Id petId;               // a breed, despite the name
    double marketPrice = 0; // the surcharge on its cost, in percent

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::petId>("petId"), member<&R::marketPrice>("marketPrice")};
};

// The limited breeds that the trade ship has brought.
struct TradeOffer {
    std::vector<TradeOfferEntry> sellPetIdList;
    int nextRefreshTime = 0; // seconds until the next ship

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::sellPetIdList>("sellPetIdList"),
        member<&R::nextRefreshTime>("nextRefreshTime"),
    };
};

inline void passTime(TradeOffer& offer, int seconds) {
    offer.nextRefreshTime = offer.nextRefreshTime > seconds ? offer.nextRefreshTime - seconds : 0;
}

}
