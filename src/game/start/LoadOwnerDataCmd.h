#pragma once
#include "game/lib/Module.h"

namespace game {

// Logs the player in and brings their own farm on screen: at the start, after trouble on the road, and each
// time they come home.
class LoadOwnerDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadOwnerDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadOwnerDataCmd/complete"}; // also before the tutorial

    using Module::Module;

    // While a load runs, another is refused. When the road fails, the load is over.
    void run();
    bool running() const { return !load_.expired(); }
    bool hadLoadComplete() const { return hadLoadComplete_; } // the last one brought the farm
    int runCount() const { return runCount_; }                // of loads that did

private:
    // Goes along with each request, so that it ends when no answer comes.
    using Load = std::shared_ptr<void>;
    void loggedIn(const Load& load, const Answer& answer);
    void initializeUser(const Load& load);
    void finish();

    std::weak_ptr<void> load_;
    bool hadLoadComplete_ = false;
    int runCount_ = 0;
};

}
