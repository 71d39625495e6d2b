#pragma once
#include "engine/Geometry.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Sizes the map, frames the farm on arrival, and moves it off screen while another screen covers it.
class CurrentFarmMediator : public Module {
public:
    // Brings the map back on screen before the input mode does, for code that reads or moves the view.
    static constexpr Notice<> RESTORE_FARM_POSITION{"RESTORE_FARM_POSITION"};
    // Brings the map back on screen, with its object layer at this position.
    static constexpr Notice<engine::Point> SET_FARM_POSITION{"SET_FARM_POSITION"};

    explicit CurrentFarmMediator(Game& game);

private:
    void onFarmUpdate(bool isNewFarm);
    void frameOnArrival();
    void leaveHome();
    void returnHome();
    void onInputModeUpdate();
    void restorePosition();

    bool isHome_ = false;
    std::optional<float> homeZoom_;
    std::optional<engine::Point> homeCenter_; // the point of the map in the middle of the screen
    std::optional<engine::Point> parkedFrom_;
};

}
