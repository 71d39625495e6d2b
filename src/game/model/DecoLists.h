#pragma once
#include "common/rules/Farms.h" // passTime, used by ListProxy
#include "game/model/DecoCommands.h"
#include "game/model/ListProxy.h"
#include "game/model/RetryBackoff.h"

namespace game {

// The decorations and buildings that stand on the farm on screen.
class CurrentDecoListProxy : public ListProxy<CurrentDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    explicit CurrentDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;
    int getHouseNumInFarm() const;
    // Its construction time is over: a tap completes it.
    bool isBuilt(const DecoRecord& deco) const;
    // Remaining construction time in seconds.
    int getRemainTime(const DecoRecord& deco) const;

private:
    void tick();

    RetryBackoff<Id> backoff_;
};

// The player's own, whichever farm is on screen.
class OwnerDecoListProxy : public ListProxy<OwnerDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    explicit OwnerDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;
};

}
