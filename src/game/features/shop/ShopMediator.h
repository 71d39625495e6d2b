#pragma once
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopProducts.h"
#include "game/hud/HudScreen.h"
#include "game/ui/ListView.h"

namespace game {

struct ShopTarget;
struct UiEvent;

// The shop: its tabs, the row of cards, and the ways into it by menu and by link.
class ShopMediator : public HudScreen {
public:
    explicit ShopMediator(Game& game);

    // The card at which the guide's arrow points, counted from 0; empty while it is out of view.
    struct Slot {
        engine::NodePtr background;
        Product product;
    };
    std::optional<Slot> getCurrentShopSlot(int index) const;

private:
    void onTabEnter() override;
    void onRefresh() override;
    void showProducts();
    void onCandyShopEnter() const;
    void couponVisibleForAppleReview() const;
    void follow(const ShopTarget& target);

    void onTabTouch(const UiEvent& tap);
    void onCouponTabTouch();
    void onTimeSaleTouch();
    void onCloseTouch();
    void onEventBtnTouchEnd();
    void onChargeBonusTouchEnd();
    const common::ChargeBonusType* runningBonus() const;

    ListView<Product> list_;
};

}
