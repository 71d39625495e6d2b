/*
 * Logs in with the stored account, takes in the answer and announces the farm. A shared load
 * object travels with each request's callback, while load_ only watches it, so the load counts as
 * running until the callbacks are gone or load_ is reset. A "tutorial" answer first sets the user
 * up and then runs everything again.
 */
#include "game/start/LoadOwnerDataCmd.h"

#include "game/lib/GameTimer.h"
#include "game/model/LoadGameDataCmd.h"
#include "game/scene/InputModeProxy.h"
#include "game/start/LoginRecord.h"

namespace game {

namespace {

constexpr const char* FIRST_PET_NAME = "もも";

}

void LoadOwnerDataCmd::run() {
    const auto account = use<LoginRecord>().load();
    if (running() || !account) return;
    const Load load = std::make_shared<std::shared_ptr<void>>(use<GameTimer>().hold());
    load_ = load;
    hadLoadComplete_ = false;
    send(BEGIN);
    send(LoadGameDataCmd(game(), {account->uid, account->key}),
         [this, load](const Answer& answer) { loggedIn(load, answer); });
}

void LoadOwnerDataCmd::loggedIn(const Load& load, const Answer& answer) {
    if (!LoadGameDataCmd::takeIn(game(), answer)) return;
    if (answer.state() == "tutorial") return initializeUser(load);
    if (answer.ok()) finish();
}

void LoadOwnerDataCmd::initializeUser(const Load& load) {
    send(BaseLanholmApiCmd("initializeUser.php",
                           {{"userId", PLAYER}, {"petName", FIRST_PET_NAME}, {"reset", false}}),
         [this, load](const Answer&) {
             // This callback still holds the load, so without the reset run() would see a running
             // load and refuse.
             load_.reset();
             run();
         });
}

void LoadOwnerDataCmd::finish() {
    hadLoadComplete_ = true;
    send(COMPLETE);
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    load_.reset();
    ++runCount_;
}

}
