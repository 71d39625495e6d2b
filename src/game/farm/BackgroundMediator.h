#pragma once
#include "game/lib/Module.h"

namespace game {

// The day cycle (morning, day, sunset, night, dawn): 25 minutes, independent of the real time of day.
class BackgroundMediator : public Module {
public:
    explicit BackgroundMediator(Game& game);

    // The first part of the day has begun.
    static constexpr Notice<> UPDATED{"farmBackgroundTypeUpdated"};

private:
    void checkTimeAndSetBG() const;
};

}
