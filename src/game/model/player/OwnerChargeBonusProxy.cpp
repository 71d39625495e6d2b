/*
 * Takes the charge bonus from login and change answers alike and starts a timer that clears its
 * type when its time is over.
 */
#include "game/model/player/OwnerChargeBonusProxy.h"

#include "game/lib/Answer.h"
#include "game/lib/DispatchResponseCmd.h"

namespace game {

OwnerChargeBonusProxy::OwnerChargeBonusProxy(Game& game)
    : Module(game) {
    for (const auto about : {DispatchResponseCmd::LOGIN, DispatchResponseCmd::CHANGES})
        use<DispatchResponseCmd>().on(about, "updatedChargeBonus",
                                      [this](const Answer& bonus) { update(bonus.as<ChargeBonusInfo>()); });
}

void OwnerChargeBonusProxy::update(ChargeBonusInfo bonus) {
    bonus_ = std::move(bonus);
    ++updates_;
    if (!haveBonus()) return;
    // A `passExpiredAt` of -90 waits 90 seconds; 5, already over, waits 0.
    game().after(std::max(-static_cast<float>(bonus_.passExpiredAt), 0.0f), [this, ofUpdate = updates_] {
        if (ofUpdate == updates_) bonus_.bonusTypeId = ChargeBonusInfo::NONE;
    });
}

}
