#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopProducts.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

// What a tap on a card of the shop's tabs does.
class ShopSlotHandler : public Module {
public:
    using Module::Module;

    // The index counts the cards of ShopStateProxy's category, from 0.
    void onSelectShopSlot(int index) const;

private:
    void select(common::FieldType field) const;
    void select(const common::CropType* crop) const;
    void select(const common::PetClassType* family) const;
    void select(const common::DecoTypicalType* category) const;
    void select(const common::DecoType* house) const;
    void select(const common::EtcItemType* item) const;
    void select(const common::ExtendCost* step) const;
    void select(const common::CandyInfo* pack) const;
    void select(const common::GoldInfo* pack) const;
    void select(const common::GotchaType* gotcha) const;

    void startPlanting(const InputModeProxy::Planting& planting) const;
    bool isLocked(const Product& product) const;
};

// Asks before a sack of gold is bought.
class BuyGoldHandler : public Module {
public:
    using Module::Module;

    void show(const common::GoldInfo& pack) const;
};

}
