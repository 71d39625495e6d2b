#pragma once
#include "game/lib/Module.h"

namespace game {

// Morning, day, sunset, night, dawn: the farm's day takes 25 minutes, whatever the clock says.
class BackgroundMediator : public Module {
public:
    explicit BackgroundMediator(Game& game);

    // The first part of the day has begun.
    static constexpr Notice<> UPDATED{"farmBackgroundTypeUpdated"};

private:
    void checkTimeAndSetBG() const;
};

}
