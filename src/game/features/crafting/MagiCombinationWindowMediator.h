#pragma once
#include "common/records/types/Item.h"
#include "game/hud/HudScreen.h"
#include "game/model/player/ItemTypeInfo.h"

namespace game {

class ScreenLink;
struct UiEvent;

// The screen of the player's recipes, ten to a page: a tab for combining sheep, and one for crafts.
class MagiCombinationWindowMediator : public HudScreen {
public:
    explicit MagiCombinationWindowMediator(Game& game);

private:
    void onTabEnter() override { showPage(0); }
    void onRefresh() override { showPage(page_); }
    void onClose() override { slots_.clear(); }
    void showPage(int page);
    void addSlot(const common::EtcItemType& recipe, int position);
    void onSlotTap(const UiEvent& event);
    void openOrOffer(int position) const;
    void onTouchEndSlot(int position) const; // in the tab's list of all recipes, from 1
    void followMixLink(const ScreenLink& link) const;
    void followCraftLink(const ScreenLink& link);
    void gotoCombinationMagi();
    void gotoCombinationKali();

    bool showsCrafts() const;
    ItemTypes recipes() const;

    int page_ = 0;
    std::vector<std::unique_ptr<Layout>> slots_;
};

}
