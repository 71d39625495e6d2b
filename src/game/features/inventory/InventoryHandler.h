#pragma once
#include "game/features/inventory/InventoryTabs.h"

namespace game {

struct UiEvent;

// The ways into the inventory and the buttons around its slots: tabs, selling several stacks at once,
// arranging, and buying more slots.
class InventoryHandler : public Module {
public:
    explicit InventoryHandler(Game& game);

    // Shows the price of ten more slots of a tab, on any screen.
    void buyInventory(const InventoryTab& tab) const;

private:
    void onTabBtn(const UiEvent& tap);
    void addInviteFunctionalAction() const;
    void tempInven_remainTime_btn();

    void onInvenSelectBtn();
    void onInvenSelectSellBtn();
    void sellSelection(const InventoryTab& tab, const std::vector<common::Id>& keys) const;

    void onTouchArrangeBtn();
    void onUnlockBtn();
    void leaveSelectMode(const InventoryTab& tab) const;
};

}
