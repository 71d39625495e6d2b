#pragma once
#include "game/features/inventory/InventoryTabs.h"
#include "game/hud/HudScreen.h"

#include <map>

namespace game {

struct UiEvent;

// The inventory screen: draws a page of ten slots of the tab on show, turns pages and answers taps on slots.
class InventoryPagingHandler : public HudScreen {
public:
    static constexpr const char* STATES = "InventoryDeco InventoryItem InventoryFunctional TempInven";

    explicit InventoryPagingHandler(Game& game);

    // Pages count from 1; without one, the tab stays at its page.
    void initInventoryState(const InventoryTab& tab, std::optional<int> page = {});

    const InventoryTab& currentTab() const; // drawn last
    int currentPage(const InventoryTab& tab) const;

private:
    void onTabEnter() override;
    void onRefresh() override;
    int pageCount(const InventoryTab& tab) const;
    void updateSlot(const InventoryTab& tab, int page);
    Layout& slotAt(engine::Node& container, int cell) const;
    void fillSlot(Layout& slot, const InventoryTab& tab, const Stack& stack) const;
    void clearSlot(Layout& slot) const;
    void showLock(const InventoryTab& tab, int page) const;
    void showTimeLeft() const; // until the temporary inventory is emptied

    void onTouchLeftBtn() { turnPage(-1); }
    void onTouchRightBtn() { turnPage(1); }
    void turnPage(int step);
    void onTouchEndInventorySlot(const UiEvent& tap);
    void openPopup(const InventoryTab& tab, const Stack& stack) const;

    std::map<common::InvenType, int> currentPages_; // by tab
};

}
