#pragma once
#include "game/lib/Module.h"

namespace game {

// The heartbeat of a run. Every second it tells the lists and then the screens how much time has passed; it
// holds its breath while a farm loads or a command is at work, and then tells all of that time at once.
class GameTimer : public Module {
public:
    using Module::Module;

    // Whole seconds since the last one.
    static constexpr Notice<int> PROXY_TIMER{"proxyTimer"};   // for lists
    static constexpr Notice<int> GLOBAL_TIMER{"globalTimer"}; // for screens, right after

    void begin();
    // No beat for as long as the token lives.
    [[nodiscard]] Token hold();

    // Seconds since 1970, as the device has them.
    int64_t now() const;

private:
    void beat();

    int64_t lastBeat_ = 0;
    std::weak_ptr<void> held_;
};

}
