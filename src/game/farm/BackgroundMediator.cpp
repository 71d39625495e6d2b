/*
 * Moves the farm to its next day part as soon as the scene is ready, then again every DAY_PART
 * seconds.
 */
#include "game/farm/BackgroundMediator.h"

#include "game/ui/BgmMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr float DAY_PART = 300; // seconds

}

BackgroundMediator::BackgroundMediator(Game& game)
    : Module(game) {
    observe(GameSceneMediator::INIT, [this] {
        checkTimeAndSetBG();
        this->game().schedule([this](float) { checkTimeAndSetBG(); }, DAY_PART);
        send(BgmMediator::FIRST_DAY_PART);
    });
}

void BackgroundMediator::checkTimeAndSetBG() const {
    // Part 4 is followed by 0, so five steps of 300 seconds make one day.
    farm().setBackgroundType(static_cast<Lanholm::DayPart>((farm().getBackgroundType() + 1) % 5));
}

}
