#pragma once
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Logs the player in and brings their own farm on screen: at the start, after trouble on the road, and each
// time they come home.
class LoadOwnerDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadOwnerDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadOwnerDataCmd/complete"};

    using Module::Module;

    // Refused while a load runs, and without an account.
    void run();
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }
    bool hadLoadComplete() const { return hadLoadComplete_; } // the last load brought the farm
    int runCount() const { return runCount_; }                // of loads that did

private:
    void loggedIn(const FarmLoad::Token& load, const Answer& answer);
    void initializeUser(const FarmLoad::Token& load);
    void finish();

    FarmLoad load_;
    bool hadLoadComplete_ = false;
    int runCount_ = 0;
};

}
