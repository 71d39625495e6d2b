#pragma once
#include "game/features/shop/ShopOffer.h"
#include "game/lib/Module.h"

namespace game {

class Layout;

// The part of the shop's popup in which a pet is named or given away: fills it and answers its buttons.
class PetNaming : public Module {
public:
    explicit PetNaming(Game& game);

    void paint(const offer::Rename& offer) const;
    void paint(const offer::FreeRename& offer) const;
    void paint(const offer::Farewell& offer) const;
    // The second step of an adoption: the player names the pet.
    void initAdoptWindowSetName(const common::PetType& type) const;

    std::string typedName() const;

private:
    void onTouchShopPetBuyConfirmBtn();
    void onTouchShopPetRenameConfirmBtn();
    void onTouchShopPetFreeRenameConfirmBtn();
    void onTouchShopPetSellConfirmBtn();

    std::optional<std::string> askedName() const; // empty, with a message, when none was typed
    void showRenamedPet(const common::PetRecord& pet) const;
    void showPicture(const common::Id& petTypeId) const;
    Layout& layout() const;
};

}
