#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Crop.h"
#include "game/lib/Module.h"

namespace game {

class ShopPopupWindowMediator;

// Answers the buttons of the shop's popup.
class ShopPopupUIHandler : public Module {
public:
    explicit ShopPopupUIHandler(Game& game);

    // The price panel's button: buys what the popup shows.
    void BuyProcess();

private:
    // Each is false when it refuses and leaves the popup open.
    bool onTouchShopPetAdoptBtn();
    bool onDecoBuyButtonClick();
    bool onExtendBuyButtonClick();
    void onItemBuyButtonClick();
    void selectCrop(const common::CropType* crop);

    void onCloseTouch();
    void countUp();
    void countDown();
    void onTouchShopPetBuyConfirmBtn();
    void onTouchShopPetRenameConfirmBtn();
    void onTouchShopPetFreeRenameConfirmBtn();
    void onTouchShopPetSellConfirmBtn();

    std::optional<std::string> askedName() const; // empty, with a message, when none was typed
    void showRenamedPet(const common::PetRecord& pet) const;
    void closePopupAndList() const;
    ShopPopupWindowMediator& popup() const;
    std::string text(const char* key) const;
};

}
