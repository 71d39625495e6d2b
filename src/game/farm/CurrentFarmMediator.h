#pragma once
#include "common/Id.h"
#include "engine/Geometry.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Sizes the map, frames the whole farm on arrival, and moves it off screen while another screen covers it.
class CurrentFarmMediator : public Module {
public:
    explicit CurrentFarmMediator(Game& game);

private:
    void onFarmUpdate(bool isNewFarm);
    void onInputModeUpdate();
    void restorePosition();

    common::Id owner_; // of the farm on screen
    std::optional<engine::Point> parkedFrom_;
};

}
