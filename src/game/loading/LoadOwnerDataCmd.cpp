/*
 * Takes the player from the login to their own farm through steps and server answers that share
 * one ticket. After the early steps, logIn() branches on the answer's state: "ok" loads the farm,
 * "tutorial" plays the tutorial, sets the user up on the server and starts over, and all else ends
 * in a dialog. finish() then announces the farm or follows an outside link to another one. If that
 * visit succeeds, its own COMPLETE takes the place of this class's.
 */
#include "game/loading/LoadOwnerDataCmd.h"

#include "game/lib/GameTimer.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoginDialogs.h"
#include "game/loading/LoginRecord.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"

namespace game {

void InitializeUserCmd::run(Done done) const {
    BaseLanholmApiCmd command("initializeUser.php",
                              {{"petName", desirePetName}, {"reset", false}, {"userId", PLAYER}});
    command.appliesAnswer = command.reportsErrors = false;
    command.beforeDispatch = applyUser;
    runCmd(command, std::move(done));
}

LoadOwnerDataCmd::LoadOwnerDataCmd(Game& game)
    : Module(game) {
    observe(LoadFriendDataCmd::COMPLETE, [this] { followsLink_ = false; });
    // A link that leads nowhere leaves the player at home.
    observe(LoadFriendDataCmd::FAIL, [this] {
        // The flag is cleared as it is read, so a failed visit that the player starts later
        // doesn't announce the home farm again.
        if (std::exchange(followsLink_, false)) send(COMPLETE);
    });
}

void LoadOwnerDataCmd::run(std::function<void()> completeHandler) {
    if (running() || !use<LoginRecord>().loadLoginData()) return;
    const auto load = load_.begin(use<GameTimer>().hold());
    // Cleared at the start, not on failure: a load that breaks off anywhere leaves
    // hadLoadComplete() false, and GlobalEventHandler then goes home for a new login.
    hadLoadComplete_ = followsLink_ = false;
    completeHandler_ = std::move(completeHandler);
    send(BEGIN);
    load_.runSteps(load, steps_[BEFORE_LOGIN], [this, load] { logIn(load); });
}

void LoadOwnerDataCmd::logIn(const FarmLoad::Ticket& load) {
    // The command is built only now, after the early steps, so it gets the friendNum that they
    // have set.
    runCmd(LoadGameDataCmd(game(), use<SnsProxy>(), friendNum), [this, load](const Answer& answer) {
        if (!load_.isCurrent(load)) return;
        // An answer that can't be applied gets an empty state, so it ends in the dialog even if it
        // says "ok".
        const std::string state = LoadGameDataCmd::applyAnswer(game(), answer) ? answer.state() : "";
        if (state == "ok") return loadFarm(load);
        if (state == "tutorial") return playTutorial(load);
        // The load must be over before the dialog shows, or a retry from it would be ignored as a
        // second run.
        giveUp();
        use<LoginDialogs>().show(answer);
    });
}

void LoadOwnerDataCmd::loadFarm(const FarmLoad::Ticket& load) {
    load_.runSteps(load, {ReleaseUnusedDataCmd, SequenceCmd(steps_[AFTER_LOGIN])}, [this] { finish(); });
}

void LoadOwnerDataCmd::playTutorial(const FarmLoad::Ticket& load) {
    // Closes the loading screen so that the tutorial can be seen, although the load goes on and
    // still holds the game timer.
    send(COMPLETE);
    game().app().adBrix().firstTimeExperience("prologueStart");
    load_.runSteps(load, {SequenceCmd(steps_[TUTORIAL]), ReleaseUnusedDataCmd},
                   [this, load] { initializeUser(load); });
}

// After a refusal the next attempt waits for the player's tap, or it would ask the server without end.
void LoadOwnerDataCmd::initializeUser(const FarmLoad::Ticket& load) {
    use<InitializeUserCmd>().run([this, load](const Answer& answer) {
        if (!load_.isCurrent(load)) return;
        // Needed in both cases: run() ignores calls while a load is in progress, and so would the
        // dialog's retry.
        giveUp();
        answer.ok() ? run(completeHandler_) : use<LoginDialogs>().show(answer);
    });
}

void LoadOwnerDataCmd::finish() {
    hadLoadComplete_ = true;
    // After a lost connection a story may still be open, which MainEntry lets end or closes.
    const bool isBusy = use<PopupWindowManager>().isOpen();
    // Taking the link empties it, so it is followed once. While a window is open it isn't taken
    // and stays for a later load.
    const std::string visit = isBusy ? "" : std::exchange(game().app().visitExternalFarm, {});
    if (visit.empty()) {
        send(COMPLETE);
        use<InputModeProxy>().redraw(InputModeProxy::DEFAULT);
    } else {
        followsLink_ = true;
        use<LoadFriendDataCmd>().runByAddress(visit);
    }
    // The handler is called while this load still counts as running, so a run() from inside it has
    // no effect. It is also called when a link is followed, before the visited farm has come.
    if (completeHandler_) completeHandler_();
    load_.end();
    ++runCount_;
}

}
