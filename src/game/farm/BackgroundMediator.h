#pragma once
#include "game/lib/Module.h"

namespace game {

// The day cycle (morning, day, sunset, night, dawn): 25 minutes, independent of the real time of day.
class BackgroundMediator : public Module {
public:
    explicit BackgroundMediator(Game& game);

private:
    void checkTimeAndSetBG() const;
};

}
