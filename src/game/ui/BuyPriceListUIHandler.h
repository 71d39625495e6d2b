#pragma once
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "game/ui/ListView.h"
#include "game/ui/Prices.h"
#include "game/ui/Window.h"

namespace game {

// The price panel: what a purchase costs beside what the player has, or what a sale brings, with the button
// that confirms it. There is one at a time, 240 x 75 points with a caption above; it ends with its parent.
class BuyPriceListUIHandler : public Window {
public:
    using Callback = std::function<void()>;

    explicit BuyPriceListUIHandler(Game& game);

    // `position` is its lower-left corner in the parent. It stays open after `confirm`. A modal panel dims
    // the screen and has a close button. `customCloseCallback` is called when it closes, so that its owner
    // closes with it.
    void BuyPriceShow(engine::Point position, Prices::Price rows, Callback confirm, engine::Node& parent,
                      bool modal = false, Callback customCloseCallback = nullptr);
    void SellPriceShow(engine::Point position, Prices::Price rows, Callback confirm, engine::Node& parent,
                       bool modal = false);
    void BuyPriceClose();
    void remove() { close(); } // its owner stays open

    // How many units are bought or sold; 1 at each opening.
    void BuyPricePopupSetNum(int num);
    void SellPricePopupSetNum(int num) { BuyPricePopupSetNum(num); }

private:
    void open(const char* state, engine::Point position, Prices::Price rows, Callback confirm,
              engine::Node& parent, bool modal);
    std::shared_ptr<Layout> makeLayout() override;
    void onClose() override;
    void onRefresh() override;
    void showRows();
    bool isBuying() const { return layout().currentState() == "middle"; }
    int64_t needOf(const common::PriceRow& row) const { return int64_t{row.amount} * num_; }
    void fillRow(Cell& cell, const common::PriceRow& row) const;
    void onRowTap(const common::PriceRow& row);
    void offerShortfall(const common::EtcItemType& item, int shortfall);
    void onConfirm();

    std::weak_ptr<engine::Node> parent_;
    ListView<common::PriceRow> list_;
    Prices::Price currentInfo_;
    Callback currentBuyCallback_, customCloseCallback_;
    int num_ = 1;
};

}
