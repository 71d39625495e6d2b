#pragma once
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Tells those concerned that the player has tapped a pet, field or decoration; what was tapped wriggles. What
// a tap does depends on the input mode and on whose farm it is: whoever observes it decides.
class FarmTaps : public Module {
public:
    static constexpr Notice<Lanholm::PetKey> PET{"FarmTaps.PET"};
    static constexpr Notice<common::Id> FIELD{"FarmTaps.FIELD"};
    static constexpr Notice<common::Id> DECO{"FarmTaps.DECO"};

    explicit FarmTaps(Game& game);

private:
    void onSelectGameObject(const std::string& object);
};

}
