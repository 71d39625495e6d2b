#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// The buttons of the popup on another player's farm, and the theft: the chosen sheep goes to the field, and
// may find a trap there.
class FriendFarmPopupUIHandler : public Module {
public:
    // Locked while the player's sheep is on its way to a crop.
    static constexpr const char* THEFT_LOCK = "theft";

    explicit FriendFarmPopupUIHandler(Game& game);

private:
    void onTouchToSelectStealPet();
    void onTouchNextPetListBtn() { turnPage(1); }
    void onTouchPrevPetListBtn() { turnPage(-1); }
    void turnPage(int step) const;
    void onCloseFriendFarmPoup();

    void onStealPetSelect(const Lanholm::PetKey& key);
    void springTrap(const Lanholm::PetKey& key, const common::FieldRecord& robbed) const;
    void burnMouth(const Lanholm::PetKey& key) const;
    void tellOfTrap(const char* textKey) const;
};

}
