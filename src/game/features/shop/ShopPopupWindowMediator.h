#pragma once
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopOffer.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"
#include "game/ui/SlotThumbnail.h"

namespace game {

class ShopPopupUIHandler;

// The popup in which the player looks at one offer before buying it; ShopPopupUIHandler answers its buttons.
// PetNaming uses it to name a pet, or to say goodbye to one.
class ShopPopupWindowMediator : public Popup<ShopOffer> {
public:
    static constexpr const char* LAYOUT = "ShopPopupUI";
    static constexpr const char* FAREWELLS = "sellPetConfirmWindow sellTradePetWindow"; // states

    explicit ShopPopupWindowMediator(Game& game);

    void hide() { close(); }
    void hideForShortage(); // a purchase has failed for want of money or room
    template <class Offer> const Offer& shown() const { return std::get<Offer>(param()); } // while it is open

    // Stores and shows how many of the item are to be bought.
    void setItemCount(int count);

private:
    void onOpen() override;
    void onClose() override;

    void paint(const offer::AdoptPet& offer);
    void paint(const offer::AdoptTradePet& offer);
    void paint(const offer::BuyDeco& offer);
    void paint(const offer::BuyItem& offer);
    void paint(const offer::BuyMaterial& offer);
    void paint(const offer::Expand& offer);
    void paint(const offer::PlantInfo& offer);

    void showPet(const common::PetType& type);
    void showItem(const common::EtcItemType& type, int count);
    void describe(const std::string& title, const std::string& description);
    void showPicture(const char* holder, Thumbnail kind, const common::Id& id, float scale);
    void showTime(const char* label, int seconds);
    void showPrice(const std::vector<common::PriceRow>& rows, std::function<void()> BuyProcess,
                   engine::Point position = {213, 60});
    ShopPopupUIHandler& buyer() const;
    void fillBoxSlot(Cell& slot, const common::BoxContent& content) const;

    ListView<common::BoxContent> boxContents_;
    bool wasShort_ = false;
};

}
