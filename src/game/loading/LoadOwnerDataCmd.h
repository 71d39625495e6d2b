#pragma once
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Logs the player in and loads their own farm: at the start, after a network error, and each time they
// come home.
class LoadOwnerDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadOwnerDataCmd/begin"};
    static constexpr Notice<> COMPLETE{"LoadOwnerDataCmd/complete"};

    using Module::Module;

    // Ignored while a load runs, and without an account.
    void run();
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }
    bool hadLoadComplete() const { return hadLoadComplete_; } // the last load succeeded
    int runCount() const { return runCount_; }                // successful loads

private:
    void loggedIn(const FarmLoad::Ticket& load, const Answer& answer);
    void initializeUser(const FarmLoad::Ticket& load);
    void finish();

    FarmLoad load_;
    bool hadLoadComplete_ = false;
    int runCount_ = 0;
};

}
