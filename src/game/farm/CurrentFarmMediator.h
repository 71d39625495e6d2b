#pragma once
#include "common/Id.h"
#include "engine/Geometry.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Gives the map its size, shows whoever comes to a farm all of it, and moves it out of sight while a screen
// covers it.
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
