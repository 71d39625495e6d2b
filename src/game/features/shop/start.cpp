#include "game/features/shop/PetNaming.h"
#include "game/features/shop/ShopInfoBubbles.h"
#include "game/features/shop/ShopMediator.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupUIHandler.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/features/shop/shopCouponMediator.h"

namespace game {

void startShop(Game& game) {
    game.start<ShopMediator>();
    game.start<shopCouponMediator>();
    game.start<ShopPetListPopupMediator>();
    game.start<ShopPopupWindowMediator>();
    game.start<ShopPopupUIHandler>();
    game.start<PetNaming>();
    game.start<ShopInfoBubbles>();
}

}
