#pragma once
#include "game/features/shop/ShopPopupWindowMediator.h"

namespace game {

// Parting with a stocked pet, for gold in the diary or for bills at the trade center.
class PetFarewell : public Module {
public:
    using Module::Module;

    // Whether the pet can't leave because it is in the battle team. The player is told so.
    bool isKeptByTeam(const common::PetRecord& pet) const;
    // Warns the player if the pet is trained for battles, then opens the shop's popup in the given state. If
    // they confirm the farewell there and the pet may leave, the sale is sent.
    void begin(const common::PetRecord& pet, const char* popupState, const BaseLanholmApiCmd& sale,
               Done done) const;

private:
    void sell(const common::PetRecord& pet, const BaseLanholmApiCmd& sale, Done done) const;
};

}
