#include "game/features/shop/PetNaming.h"
#include "game/features/shop/ShopInfoBubbles.h"
#include "game/features/shop/ShopMediator.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupUIHandler.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/features/shop/shopCouponMediator.h"

namespace game {

void startShop(Game& game) {
    game.start<ShopMediator>();             // the shop's tabs and cards
    game.start<shopCouponMediator>();       // redeeming a coupon code
    game.start<ShopPetListPopupMediator>(); // the members of a group: breeds of a family, kinds of fence
    game.start<ShopPopupWindowMediator>();  // an offer before it is bought
    game.start<ShopPopupUIHandler>();       // the buttons of that popup
    game.start<PetNaming>();                // naming a sheep, and saying goodbye to one
    game.start<ShopInfoBubbles>();          // what the figures of an offer mean
}

}
