#pragma once
#include "game/lib/Module.h"
#include "game/model/PetInstanceInfo.h"

namespace game {

// What a tap on a pet or on its balloon does: it gives the pet what it wishes for. A content pet shows how it
// is doing.
class PetSelectHandler : public Module {
public:
    explicit PetSelectHandler(Game& game);

    void petWishHandler(const Lanholm::PetKey& key) const;

private:
    void onTap(const Lanholm::PetKey& key) const;
    void speak(const PetInstanceInfo& pet) const;
};

}
