#pragma once
#include "game/lib/Module.h"

namespace game {

// The game's one-second tick. It sends the elapsed time to the lists and then to the screens. It pauses while
// a farm loads or a command runs, and afterwards sends all the missed time at once; after a login, only the
// time since its answer.
class GameTimer : public Module {
public:
    using Module::Module;

    // Whole seconds since the last tick.
    static constexpr Notice<int> PROXY_TIMER{"proxyTimer"};   // for lists
    static constexpr Notice<int> GLOBAL_TIMER{"globalTimer"}; // for screens, right after
    static constexpr Notice<> NEW_DAY{"newDay"};              // the date has changed: daily limits begin anew

    // Starts the timer, or has it forget the time since its last tick.
    void begin();
    // Pauses the timer for as long as the token lives.
    [[nodiscard]] Token hold();

    // Unix time by the device's clock.
    int64_t now() const;

private:
    void tick();

    int64_t lastTick_ = 0;
    std::weak_ptr<void> held_;
};

}
