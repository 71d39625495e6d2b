#pragma once
#include "common/rules/Farms.h" // passTime, by which the list lets time pass
#include "game/model/DecoCommands.h"
#include "game/model/ListProxy.h"
#include "game/model/Patience.h"

namespace game {

// The decorations and buildings that stand on the farm on screen.
class CurrentDecoListProxy : public ListProxy<CurrentDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    explicit CurrentDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;
    int getHouseNumInFarm() const;
    // Its time is over: a tap completes it.
    bool isBuilt(const DecoRecord& deco) const;
    // Seconds that a building still takes.
    int getRemainTime(const DecoRecord& deco) const;

private:
    void beat();

    Patience<Id> patience_;
};

// The player's own, whichever farm is on screen.
class OwnerDecoListProxy : public ListProxy<OwnerDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    explicit OwnerDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;
};

}
