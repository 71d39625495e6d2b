#pragma once
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// Handles taps on a pet or its balloon: grants its wish, or opens its card if it has none. It also orders the
// cut scene of a pet that gains a star.
class PetSelectHandler : public Module {
public:
    // On another farm, a tap on a pet that isn't the player's: helping and stealing decide what it means.
    static constexpr Notice<Lanholm::PetKey> ON_OTHER_FARM{"PetSelectHandler/onOtherFarm"};
    // A tap on a pet while the player harvests or sweeps one field after the other: it ends that.
    static constexpr Notice<> IN_ROW{"PetSelectHandler/inRow"};

    explicit PetSelectHandler(Game& game);

    void MyFarmPetHandler(const PetInstanceInfo& pet) const;
    void petWishHandler(const Lanholm::PetKey& key) const;
    // Thanks the friend who has helped the pet, if it is the player's own and at home.
    void checkHelpedPetFunc(const Lanholm::PetKey& key) const;

private:
    void onTap(const Lanholm::PetKey& key) const;
    void FriendFarmPetHandler(const PetInstanceInfo& pet) const;
    void playVoice(const PetInstanceInfo& pet) const;
    void stateShowPetQualityEffect(const Lanholm::PetKey& key, int grade) const;
};

}
