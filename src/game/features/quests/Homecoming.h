#pragma once
#include "game/lib/Module.h"

namespace game {

// Whoever comes home gets to their work first. What can wait isn't told until they have tapped their farm.
class Homecoming : public Module {
public:
    static constexpr Notice<> OVER{"Homecoming/over"};

    explicit Homecoming(Game& game);
    bool isOver() const { return isOver_; }
    void waitForTap() { isOver_ = false; } // something is being told: the rest can wait again

private:
    bool isOver_ = false;
};

}
