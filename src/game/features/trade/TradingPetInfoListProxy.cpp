/*
 * Keeps the trade ship's offer and the seconds it still stays. Both come with the login and are
 * replaced by the answers to the trade commands; in between, the game timer makes the time pass.
 */
#include "game/features/trade/TradingPetInfoListProxy.h"

#include "common/Saturate.h"
#include "common/records/types/Pet.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/pets/PetTypeInfo.h"

#include <cmath>

namespace game {

TradingPetInfoListProxy::TradingPetInfoListProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(DispatchResponseCmd::LOGIN, "updatedTradingPetList",
                                  [this](const Answer& offer) { update(offer); });
    observe(GameTimer::PROXY_TIMER, [this](int seconds) { passTime(offer_, seconds); });
}

void TradingPetInfoListProxy::update(const Answer& offer) {
    // Either part may be missing from an answer, and each setter then leaves its own part alone.
    setSellPetInfo(offer["sellPetIdList"]);
    setRemainTime(offer["nextRefreshTime"]);
}

void TradingPetInfoListProxy::setSellPetInfo(const Answer& entries) {
    if (entries) offer_.sellPetIdList = entries.as<std::vector<common::TradeOfferEntry>>();
}

void TradingPetInfoListProxy::setRemainTime(const Answer& seconds) {
    if (seconds) offer_.nextRefreshTime = seconds.as<int>();
}

const common::PetType* TradingPetInfoListProxy::getTradePetInfo(const common::Id& petTypeId) const {
    for (const common::PetType* type : use<PetTypeInfoProxy>().getLimitedPetList())
        if (type->id == petTypeId) return type;
    return nullptr;
}

int TradingPetInfoListProxy::priceOf(int cost, double marketPrice) {
    // The market price is a percentage of the cost: at 10, a cost of 33 gives 36.3 and so 36, and
    // a cost of 38 gives 41.8 and so 42.
    return common::saturate(std::floor(cost + cost * marketPrice * 0.01 + 0.5));
}

}
