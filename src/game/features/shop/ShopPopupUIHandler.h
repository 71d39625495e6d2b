#pragma once
#include "common/StaticData.h"
#include "game/features/shop/ShopProducts.h"
#include "game/lib/Module.h"

namespace game {

class ShopPopupWindowMediator;

// Buys what the shop's popup shows.
class ShopPopupUIHandler : public Module {
public:
    explicit ShopPopupUIHandler(Game& game);

    // What the button of the price panel does, for each kind of offer. If it refuses, the popup stays open,
    // except that of an item.
    void onTouchShopPetAdoptBtn(const common::PetType& type) const;
    void onDecoBuyButtonClick(const common::DecoType& type) const;
    void onExtendBuyButtonClick(const common::ExtendCost& step) const;
    void onItemBuyButtonClick(const common::EtcItemType& item) const;
    void selectCrop(const common::CropType& crop) const;

    // Also closes the list of breeds or decorations behind it.
    void closePopupAndList() const;

private:
    void onCloseTouch();
    void countUp();
    void countDown();

    ShopPopupWindowMediator& popup() const;
    void playButtonSound() const;
    bool refuseIfLocked(const Product& product) const;
};

}
