#pragma once
#include "common/records/types/Rows.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// Lists what a video can bring. AdsMediator binds the button that starts one.
class AdsWindow : public Window {
public:
    explicit AdsWindow(Game& game);
    using Window::open;

    // Fills the components "icon" and "num".
    void showReward(Layout& into, const common::PriceRow& reward) const;

private:
    void onOpen() override;
    void MakeRewardSlot(Cell& slot, const common::PriceRow& reward) const;

    ListView<common::PriceRow> list_;
};

}
