#pragma once
#include "common/records/types/Deco.h"
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "game/model/farm/DecoCommands.h"

namespace game {

// Moves, stores, sells and finishes the player's decorations. The record holds the place and direction that
// the server knows; where the decoration has been dragged is read from the map, and how it was turned is
// passed in.
class DecoActions : public Module {
public:
    using Module::Module;
    using Then = std::function<void()>;

    // The decoration stands on the map again as its record says.
    static constexpr Notice<Id> PUT_BACK{"DecoActions/putBack"};

    void move(const DecoRecord& deco, int direction, Then then = {}) const;
    // Moves a decoration that was dragged or turned if it may stand so, and puts it back otherwise. `then`
    // comes after the answer.
    void settle(const DecoRecord& deco, int direction, Then then = {}) const;

    // If the decoration can't be sold, stored or finished, these tell the player why, unless the map shows
    // the reason. If it can, askToSell and askToFinish ask the player. After a yes, askToSell calls `onYes`,
    // and askToFinish finishes the building.
    void askToSell(const DecoRecord& deco, engine::Node& panelParent, Then onYes) const;
    bool mayStore(const DecoRecord& deco) const;
    void askToFinish(const DecoRecord& deco, int direction) const;

    void sell(const DecoRecord& deco) const;
    void store(const DecoRecord& deco) const;

    int getSkipCost(const DecoRecord& deco) const; // in candies
    bool refuseIfLocked(const DecoRecord& deco) const;

private:
    bool mayLeave(const DecoRecord& deco, const common::DecoType& type) const;
    void runMove(const DecoRecord& deco, bool inInventory, DecoRecord confirmed, Then then = {}) const;
    void finish(const Id& decoId, int cost) const;
    void putBack(const Id& decoId) const;
};

}
