#pragma once
#include "common/records/Trade.h"
#include "common/records/types/Pet.h"
#include "game/lib/Module.h"

namespace game {

// What the trade ship offers, and how long it still stays.
class TradingPetInfoListProxy : public Module {
public:
    explicit TradingPetInfoListProxy(Game& game);

    // What the answer lacks stays as it is.
    void update(const Answer& offer);
    void setSellPetInfo(const Answer& entries);
    void setRemainTime(const Answer& seconds);

    const std::vector<common::TradeOfferEntry>& getSellPetInfo() const { return offer_.sellPetIdList; }
    int getRemainTime() const { return offer_.nextRefreshTime; }
    // Null for a breed that is not a limited one.
    const common::PetType* getTradePetInfo(const common::Id& petTypeId) const;

    // In bills: the cost with the market's surcharge, rounded half up.
    static int priceOf(int cost, double marketPrice);

private:
    common::TradeOffer offer_;
};

}
