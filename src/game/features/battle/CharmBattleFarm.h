#pragma once
#include "game/lib/Module.h"

namespace game {

// The stage of the charm battle, which takes the farm's place on the map.
class CharmBattleFarm : public Module {
public:
    using Module::Module;

    // Borrows the farm view, builds the stage on it and starts the battle's music.
    void createFarm();
    // The farm is drawn again.
    void giveBack() { farmView_.reset(); }

private:
    void center() const;

    Token farmView_;
};

}
