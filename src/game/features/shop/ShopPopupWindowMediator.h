#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"
#include "game/ui/SlotThumbnail.h"

namespace game {

// What the shop's popup is opened with: a state, and the members that this state reads.
struct ShopOffer {
    enum State {
        POPUP_STATE_AdoptWindow,
        POPUP_STATE_TradePetWindow,
        POPUP_STATE_ShopHouseBuy,
        POPUP_STATE_ShopDecoBuy,
        POPUP_STATE_ShopWolfDecoBuy,
        POPUP_STATE_ShopItemBuy,
        POPUP_STATE_ShopMaterialBuy,
        POPUP_STATE_ShopExtendBuy,
        POPUP_STATE_ShopPlantInfo,
        POPUP_STATE_renameWindow,
        POPUP_STATE_FreeRenameWindow,
        POPUP_STATE_sellPetConfirmWindow,
        POPUP_STATE_SellTradePetWindow,
    };

    State state = POPUP_STATE_AdoptWindow;
    const common::PetType* petTypeInfo = nullptr;
    const common::DecoType* decoTypeInfo = nullptr;
    const common::EtcItemType* itemTypeInfo = nullptr;
    int num = 0; // of a material: how many are missing
    const common::ExtendCost* extendTypeInfo = nullptr;
    const common::CropType* cropTypeInfo = nullptr;
    common::PetRecord petInstanceInfo = {};                          // to be renamed or given away
    std::function<void()> callback = nullptr;                        // gives it away
    std::function<void(const std::string& name)> onRename = nullptr; // the popup has closed by then
    std::function<void()> close = nullptr;                           // when it closes, however
};

// The popup in which the player looks at one offer before buying it, names a pet, or says goodbye to one.
// ShopPopupUIHandler answers its buttons.
class ShopPopupWindowMediator : public Popup<ShopOffer> {
public:
    static constexpr const char* LAYOUT = "ShopPopupUI";

    explicit ShopPopupWindowMediator(Game& game);

    void hide() { close(); }
    const ShopOffer& offer() const { return param(); } // while it is open

    // The second step of an adoption.
    void initAdoptWindowSetName(const common::PetType& type);
    std::string typedName() const;
    // Stores and shows how many of the item are to be bought.
    void setItemCount(int count);

    // A purchase has failed for want of money or room. An opener's `close` may read it, and clears it.
    bool NeedMoreCash = false;

private:
    void onOpen() override;
    void onClose() override;

    void showPet(const common::PetType& type);
    void showDeco(const common::DecoType& type);
    void showItem(const common::EtcItemType& type);
    void showExpansion(const common::ExtendCost& step);
    void showPlantInfo(const common::CropType& crop);
    void showRename(const common::PetRecord& pet);
    void showFreeRename(const common::PetRecord& pet);
    void showFarewell(const common::PetRecord& pet);

    void describe(const std::string& title, const std::string& description);
    void showPicture(const char* holder, Thumbnail kind, const common::Id& id, float scale);
    void showTime(const char* label, int seconds);
    void showPrice(const std::vector<common::PriceRow>& rows, engine::Point position = {213, 60});
    void fillBoxSlot(Cell& slot, const common::BoxContent& content) const;

    ListView<common::BoxContent> boxContents_;
};

}
