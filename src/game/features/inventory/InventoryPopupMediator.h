#pragma once
#include "common/records/types/Item.h"
#include "game/features/inventory/InventoryTabs.h"
#include "game/ui/Popup.h"

namespace game {

// What the inventory's popup shows when it opens. An opening that names no record shows the one shown before.
struct InventoryOpening {
    enum State {
        POPUP_STATE_INFORMATION, // of a decoration
        POPUP_STATE_SELL,
        POPUP_STATE_TempInvenSell,
        POPUP_STATE_AncientSell, // the old book
        POPUP_STATE_SELLCONFIRM,
        POPUP_STATE_SHORTAGE, // offers more slots of `invenType`
    };

    State state = POPUP_STATE_INFORMATION;
    common::InvenType invenType = common::InvenType::ITEM;
    std::optional<common::Id> slotIndex = {};  // of a functional item: its type
    std::optional<common::Id> decoTypeId = {}; // an entry of the temporary inventory
    int currentAncientPage = 1;
};

// The popup for one record of the inventory, to read about it, sell it or place it; and the one that says
// that the inventory is full.
class InventoryPopupMediator : public Popup<InventoryOpening> {
public:
    explicit InventoryPopupMediator(Game& game);

private:
    void onOpen() override;
    void onRefresh() override;
    bool takeRecord();
    bool isFromTempInven() const;
    const std::vector<common::ShepherdPage>& ancientPages() const;

    void initInformationWindow();
    void initSellWindow();
    void initTempInvenSellWindow();
    void initAncientSellWindow(int page);
    void initSellConfirmWindow();
    void enterSellPage(const char* state);
    void showRecord(const std::string& title) const;
    void setAmount(int amount);

    void onClickSell_inInformation();
    void onClickPosition();
    void onClickAmounUp();
    void onClickAmounDown();
    void onClickSell_inSell();
    void onClickTempInvenSell_inSell();
    void sell(const BaseLanholmApiCmd& command);
    void onClickAncientLeft();
    void onClickAncientRight();
    void onClickAncientSellDetailBtn();
    void onClickExtend();

    // These outlive an opening.
    const InventoryTab* invenFrom_ = nullptr;
    Stack inventory_info_;
    StackType inventory_meta_data_;
    int current_amount_ = 1, currentAncientPage_ = 1;
};

}
