#pragma once
#include "common/records/types/Item.h"
#include "game/ui/Popup.h"

namespace game {

struct OpenRecipe {
    common::EtcItemType recipe;
    const char* state;
    int page = 1; // of a combination, where each page changes one breed into another
};

// The popup of one recipe. CraftFace and SheepFace fill it, and open it anew after a craft or a purchase.
class CombinationPopupMediator : public Popup<OpenRecipe> {
public:
    static constexpr const char* LAYOUT = "CombinationPopup";
    static constexpr const char* Popup_Sheep = "CodiWindow";
    static constexpr const char* Popup_Craft = "ProductPopupMaterial";

    static constexpr Notice<> OPENED{"CombinationPopupMediator/opened"};
    static constexpr Notice<> REFRESH{"CombinationPopupMediator/refresh"}; // what is shown may have changed
    static constexpr Notice<> RESET{"combinationObjectReset"};             // the popup has closed

    explicit CombinationPopupMediator(Game& game);

    bool shows(std::string_view state) const { return isOpen() && param().state == state; }
    const OpenRecipe& shown() const { return param(); }
    const common::RecipePage& currentPage() const;
    void setPetCodiBookPage(int page); // wraps round at either end

    // Closes the popup and queues it again, behind those that were queued meanwhile.
    void reopen();

private:
    void onOpen() override;
    void onRefresh() override { send(REFRESH); }
    void onClose() override { send(RESET); }
};

}
