#pragma once
#include "game/lib/Module.h"
#include "game/model/farm/FieldCommands.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Buys, moves and sells fields, at the place to which the player has dragged them.
class PlotEditor : public Module {
public:
    using Module::Module;

    void buy() const;
    void bringTo(const Lanholm::TilePosition& tile) const; // the field being bought, if the tile is free
    void move(const FieldRecord& field) const;
    // Moves a dragged field if it may stand there, and puts it back otherwise.
    void settle(const FieldRecord& field) const;
    void putBack(const Id& fieldId) const;

    int sellPriceOf(const FieldRecord& field) const;
    void askToSell(const FieldRecord& field, std::function<void()> onYes) const;
    void sell(const FieldRecord& field) const;

private:
    void addGold(int amount) const;
    void offerNext(const FieldRecord& bought) const;
};

}
