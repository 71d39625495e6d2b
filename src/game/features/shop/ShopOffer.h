#pragma once
#include "common/records/Pet.h"

#include <functional>
#include <variant>

namespace common {
struct CropType;
struct DecoType;
struct EtcItemType;
struct ExtendCost;
struct PetType;
}

namespace game {

// What the shop's popup shows, each with its state of the layout ShopPopupUI.
namespace offer {

inline constexpr const char* POPUP_STATE_AdoptWindow = "AdoptWindow";
inline constexpr const char* POPUP_STATE_TradePetWindow = "AdoptWindow";
inline constexpr const char* POPUP_STATE_ShopHouseBuy = "ShopHouseBuy";
inline constexpr const char* POPUP_STATE_ShopDecoBuy = "ShopDecoBuy";
inline constexpr const char* POPUP_STATE_ShopWolfDecoBuy = "ShopWolfDecoBuy";
inline constexpr const char* POPUP_STATE_ShopItemBuy = "ShopItemBuy";
inline constexpr const char* POPUP_STATE_ShopMaterialBuy = "ShopMaterialBuy";
inline constexpr const char* POPUP_STATE_ShopExtendBuy = "ShopExtendBuy";
inline constexpr const char* POPUP_STATE_ShopPlantInfo = "ShopPlantInfo";
inline constexpr const char* POPUP_STATE_renameWindow = "renameWindow";
inline constexpr const char* POPUP_STATE_FreeRenameWindow = "freeRenameWindow";
inline constexpr const char* POPUP_STATE_sellPetConfirmWindow = "sellPetConfirmWindow";
inline constexpr const char* POPUP_STATE_SellTradePetWindow = "sellTradePetWindow";

struct AdoptPet {
    const common::PetType& type;
    const char* state = POPUP_STATE_AdoptWindow;
};

// From the trade ship.
struct AdoptTradePet {
    const common::PetType& type;
    const char* state = POPUP_STATE_TradePetWindow;
};

const char* stateFor(const common::DecoType& type); // a house, a wolf statue, or any other decoration
struct BuyDeco {
    const common::DecoType& type;
    const char* state = stateFor(type);
};

struct BuyItem {
    const common::EtcItemType& type;
    const char* state = POPUP_STATE_ShopItemBuy;
};

// A material for a recipe: the popup proposes as many as are missing.
struct BuyMaterial {
    const common::EtcItemType& type;
    int missing;
    // Called when the popup closes, for whatever reason. `wasShort`: a purchase has failed for want of money
    // or room.
    std::function<void(bool wasShort)> close = nullptr;
    const char* state = POPUP_STATE_ShopMaterialBuy;
};

struct Expand {
    const common::ExtendCost& step;
    const char* state = POPUP_STATE_ShopExtendBuy;
};

struct PlantInfo {
    const common::CropType& crop;
    const char* state = POPUP_STATE_ShopPlantInfo;
};

struct Rename {
    common::PetRecord pet;
    std::function<void(const std::string& name)> onRename; // the popup has closed by then
    const char* state = POPUP_STATE_renameWindow;
};

struct FreeRename {
    common::PetRecord pet;
    const char* state = POPUP_STATE_FreeRenameWindow;
};

struct Farewell {
    common::PetRecord pet;
    std::function<void()> giveAway;
    const char* state; // POPUP_STATE_sellPetConfirmWindow or POPUP_STATE_SellTradePetWindow
};

}

using ShopOffer =
    std::variant<offer::AdoptPet, offer::AdoptTradePet, offer::BuyDeco, offer::BuyItem, offer::BuyMaterial,
                 offer::Expand, offer::PlantInfo, offer::Rename, offer::FreeRename, offer::Farewell>;

}
