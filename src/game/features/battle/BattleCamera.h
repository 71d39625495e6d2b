#pragma once
#include "game/lib/Module.h"

namespace game {

// Sways the view of the stage sideways: to the team that attacks, then along with its missiles.
class BattleCamera : public Module {
public:
    using Module::Module;
    ~BattleCamera() override; // centres the map, which outlives the run

    void showAttackers();
    void actionCamera(); // turns to the other team
    void center();
    // For the next battle: `aimAt` says whose side the camera shows first, `narrow` has it sway less.
    void aimAt(bool myTeam);
    void narrow();

private:
    void pan(float secondsPerStep);

    float sway_ = 70; // the camera pans until offset_ reaches -sway_
    float offset_ = 0;
    bool hasMoved_ = false;
};

}
