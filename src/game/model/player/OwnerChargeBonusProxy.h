#pragma once
#include "common/Record.h"
#include "game/lib/Module.h"

namespace game {

// A bonus on candy purchases that lasts for a while.
struct ChargeBonusInfo {
    static constexpr int NONE = -1;

    common::Id bonusTypeId = NONE;
    int passExpiredAt = 0; // seconds since its end: negative while it runs
    std::string expiredAt; // "2014-09-10 23:59:59"

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::bonusTypeId>("bonusTypeId"),
        common::member<&R::passExpiredAt>("passExpiredAt"),
        common::member<&R::expiredAt>("expiredAt"),
    };
};

// The player's charge bonus. It ends by itself, without a notice.
class OwnerChargeBonusProxy : public Module {
public:
    explicit OwnerChargeBonusProxy(Game& game);

    void update(ChargeBonusInfo bonus);
    bool haveBonus() const { return bonus_.bonusTypeId != ChargeBonusInfo::NONE; }
    const ChargeBonusInfo& getData() const { return bonus_; }

private:
    ChargeBonusInfo bonus_;
    int updates_ = 0; // the timer of an earlier bonus doesn't end this one
};

}
