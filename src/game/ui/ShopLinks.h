#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/ScreenLinks.h"

namespace game {

// Where in the shop a link leads. The shop sets its tab and category, switches the mode, scrolls, and opens
// the list popup, in this order.
struct ShopTarget {
    const char* tab; // "pet", "plant", "gold", "candy", "deco", "house", "item" or "extend"
    InputModeProxy::Mode mode;
    std::optional<int> scrollIndex;                                  // of "FW_shopListBase"
    common::ItemCategory decoCategory = common::ItemCategory::OTHER; // of the tab "deco"

    const char* popupState = nullptr;    // of the list popup; null: it stays closed
    common::Id popupPetClassId;          // "ShopPetList": whose breeds the popup lists
    std::optional<int> popupScrollIndex; // of its "FW_shop_petList"
};

// Turns the links "ui://shop/..." into places in the shop.
class ShopLinks : public Module {
public:
    using Module::Module;

    // Called once by the shop: adds all its links to ScreenLinks.
    void setOpener(const std::function<void(const ShopTarget&)>& open);

    // The place of a type in its tab, from 1; 1 when it isn't there. For a crop it is its cell, from 0.
    int getShopItemIndexByInfo(const common::PetClassType* petClass) const;
    int getShopItemIndexByInfo(const common::CropType* crop) const;
    int getShopItemIndexByInfo(const common::DecoType* house) const; // -1 when it isn't there
    int getShopItemIndexByInfo(const common::EtcItemType* item) const;
    int getShopItemIndexByInfo(const common::ExtendCost* step) const;

private:
    void aim(ShopTarget& target, const ScreenLink& link) const;
    void aimAtPet(ShopTarget& target, const ScreenLink& link) const;
    void aimAtDeco(ShopTarget& target, const ScreenLink& link) const;
    int scrollIndexOf(InputModeProxy::Mode mode, int number) const;
};

}
