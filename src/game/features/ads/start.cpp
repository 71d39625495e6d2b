#include "game/features/ads/AdsMediator.h"

namespace game {

// No real video service is reached: lanholm/AdsManager stands in for it. A video is paid only when the
// service itself has reported the view.
void startAds(Game& game) {
    game.start<AdsMediator>(); // the ticket at the farm's edge that offers a video for a reward
}

}
