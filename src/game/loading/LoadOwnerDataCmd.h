#pragma once
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"
#include "game/model/LoadGameDataCmd.h"

namespace game {

// The end of the tutorial: the server lays out the first farm, with a lamb of this name.
class InitializeUserCmd : public Module {
public:
    using Module::Module;
    void run(Done done) const;

    std::string desirePetName = "thant";
};

// Logs the player in and loads their own farm: at the start, after a network error, and each time they
// come home.
class LoadOwnerDataCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"LoadOwnerDataCmd/begin"};
    // The farm is ready. Also sent before the tutorial, while hadLoadComplete() is false.
    static constexpr Notice<> COMPLETE{"LoadOwnerDataCmd/complete"};

    explicit LoadOwnerDataCmd(Game& game);

    // Where the steps of features run, in the order in which they were added.
    enum Stage {
        BEFORE_LOGIN, // may fill `friendNum`
        TUTORIAL,     // for a new player, before InitializeUserCmd; then the load starts again
        AFTER_LOGIN,  // the lists are filled, the loading screen still shows
    };
    void addStep(Stage stage, SequenceStep step) { steps_[stage].push_back(std::move(step)); }
    int friendNum = 0; // friends imported from a social network, and NPC farms; the login sends it

    // Ignored while a load runs, and without an account. The handler is called when the farm is ready.
    void run(std::function<void()> completeHandler = {});
    void giveUp() { load_.end(); }
    bool running() const { return load_.running(); }
    bool hadLoadComplete() const { return hadLoadComplete_; } // the last load succeeded
    int runCount() const { return runCount_; }                // successful loads

private:
    void logIn(const FarmLoad::Ticket& load);
    void loadFarm(const FarmLoad::Ticket& load);
    void playTutorial(const FarmLoad::Ticket& load);
    void initializeUser(const FarmLoad::Ticket& load);
    void finish();

    FarmLoad load_;
    std::vector<SequenceStep> steps_[AFTER_LOGIN + 1];
    std::function<void()> completeHandler_;
    bool hadLoadComplete_ = false;
    bool followsLink_ = false; // from the loaded farm to another one
    int runCount_ = 0;
};

}
