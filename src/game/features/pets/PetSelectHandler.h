#pragma once
#include "game/lib/Module.h"
#include "game/model/PetInstanceInfo.h"

namespace game {

// Handles taps on a pet or its balloon: grants its wish, or opens its card if it has none.
class PetSelectHandler : public Module {
public:
    // A tap on a friend's or an NPC's farm that is not dropped. It may mean help or theft.
    static constexpr Notice<Lanholm::PetKey> ON_OTHER_FARM{"PetSelectHandler/onOtherFarm"};

    explicit PetSelectHandler(Game& game);

    void MyFarmPetHandler(const PetInstanceInfo& pet) const;
    void petWishHandler(const Lanholm::PetKey& key) const;
    // Thanks the friend who has helped it: only for the player's pet at home.
    void checkHelpedPetFunc(const Lanholm::PetKey& key) const;

private:
    void onTap(const Lanholm::PetKey& key) const;
    void playVoice(const PetInstanceInfo& pet) const;
};

}
