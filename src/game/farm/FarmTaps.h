#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Sends a notice when the player taps a pet, field or decoration, and wiggles the object. Observers decide
// what the tap does, by input mode and by whose farm it is.
class FarmTaps : public Module {
public:
    static constexpr Notice<Lanholm::PetKey> PET{"FarmTaps.PET"};
    static constexpr Notice<common::Id> FIELD{"FarmTaps.FIELD"};
    static constexpr Notice<common::Id> DECO{"FarmTaps.DECO"};
    // A tap beside what is being placed, or anywhere when that is off the map.
    static constexpr Notice<Lanholm::TilePosition> PLACE{"FarmTaps.PLACE"};

    explicit FarmTaps(Game& game);

    // The text names kind and id: "1_17".
    void onSelectGameObject(const std::string& object);

private:
    engine::NodePtr route(const std::string& object);
};

}
