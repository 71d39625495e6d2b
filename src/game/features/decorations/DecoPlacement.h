#pragma once
#include "common/Placement.h"
#include "common/records/types/Deco.h"
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "game/model/farm/DecoCommands.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Puts a decoration from the shop or an inventory where the player has dragged its ghost, and offers the next
// one of the kind as long as there is one.
class DecoPlacement : public Module {
public:
    using Module::Module;

    // The token lives as long as the purchase takes.
    void onDecoBuyConfirm(int direction, const Token& purchase) const;
    void placeFromInventory(int direction) const;
    void onSellInvenDeco() const; // back to the inventory
    void end() const;
    // Brings the ghost to free ground. Any other tile takes it off the map, and the next tap brings it back.
    void bringTo(const Lanholm::TilePosition& tile, int direction) const;
    Lanholm::TilePosition freeGround(const common::Footprint& near, const common::DecoType& type) const;

private:
    std::optional<DecoRecord> ghostAtItsPlace(int direction) const; // nothing where it may not stand
    bool refuseIfTooManyHouses(const common::DecoType& type) const;
    bool isFromTempInven() const;
    void takeUpAgain() const;                                      // after a refusal
    bool isInHand(const std::weak_ptr<engine::Node>& ghost) const; // this one, not a later ghost
    void offerNext(const DecoRecord& ghost) const;
};

}
