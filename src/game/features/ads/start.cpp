#include "game/features/ads/AdsMediator.h"

namespace game {

void startAds(Game& game) { game.start<AdsMediator>(); }

}
