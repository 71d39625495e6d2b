#pragma once
#include "game/lib/Module.h"

namespace engine {
class EditBox;
}

namespace game {

// The shop's coupon tab: a code is typed and redeemed.
class shopCouponMediator : public Module {
public:
    explicit shopCouponMediator(Game& game);

    void initShopCouponLabel() const; // a fresh, empty field

private:
    void onUseCouponBtn();
    engine::EditBox* field() const;
};

}
