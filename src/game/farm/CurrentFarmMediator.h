#pragma once
#include "engine/Geometry.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Gives the map its size, and moves it out of sight while a screen covers the farm.
class CurrentFarmMediator : public Module {
public:
    explicit CurrentFarmMediator(Game& game);
    ~CurrentFarmMediator() override;

    // Back to where it was, whatever covers it.
    void restorePosition();

private:
    void onFarmUpdate(bool isNewFarm) const;
    void onInputModeUpdate();

    std::optional<engine::Point> parkedFrom_;
};

}
