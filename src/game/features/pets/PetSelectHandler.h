#pragma once
#include "game/lib/Module.h"
#include "game/model/PetInstanceInfo.h"

namespace game {

// Handles taps on a pet or its balloon: grants its wish, or opens its card if it has none.
class PetSelectHandler : public Module {
public:
    explicit PetSelectHandler(Game& game);

    void petWishHandler(const Lanholm::PetKey& key) const;

private:
    void onTap(const Lanholm::PetKey& key) const;
    void playVoice(const PetInstanceInfo& pet) const;
};

}
