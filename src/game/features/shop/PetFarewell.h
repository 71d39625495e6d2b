#pragma once
#include "game/features/shop/ShopPopupWindowMediator.h"

namespace game {

// Parting with a stocked pet, for gold in the diary or for bills at the trade center.
class PetFarewell : public Module {
public:
    using Module::Module;

    // Tells the player so if the battle team keeps it.
    bool isKeptByTeam(const common::PetRecord& pet) const;
    // Warns of a trained pet and opens the farewell popup in that state. If the player goes through with it
    // and the pet may leave, the sale is sent.
    void begin(const common::PetRecord& pet, const char* popupState, const BaseLanholmApiCmd& sale,
               Done done) const;

private:
    void sell(const common::PetRecord& pet, const BaseLanholmApiCmd& sale, Done done) const;
};

}
