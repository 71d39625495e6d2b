#include "game/loading/LoadOwnerDataCmd.h"

#include "game/lib/GameTimer.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoginDialogs.h"
#include "game/loading/LoginRecord.h"
#include "game/model/InputModeProxy.h"
#include "game/model/LoadGameDataCmd.h"
#include "game/model/PetDefaultNameProxy.h"
#include "lanholm/App.h"

namespace game {

void LoadOwnerDataCmd::run() {
    const auto& account = use<LoginRecord>().account();
    if (running() || !account) return;
    const auto load = load_.begin(use<GameTimer>().hold());
    hadLoadComplete_ = false;
    send(BEGIN);
    runAsyncCmd(LoadGameDataCmd(game(), {account->uid, account->key}), [this, load](const Answer& answer) {
        if (load_.isCurrent(load)) loggedIn(load, answer);
    });
}

void LoadOwnerDataCmd::loggedIn(const FarmLoad::Ticket& load, const Answer& answer) {
    const std::string state = LoadGameDataCmd::applyAnswer(game(), answer) ? answer.state() : "";
    if (state == "ok") return finish();
    if (state == "tutorial") return initializeUser(load);
    giveUp();
    use<LoginDialogs>().show(answer);
}

// The first sheep comes to a new farm.
void LoadOwnerDataCmd::initializeUser(const FarmLoad::Ticket& load) {
    BaseLanholmApiCmd command(
        "initializeUser.php",
        {{"userId", PLAYER}, {"petName", use<PetDefaultNameProxy>().getRandomName()}, {"reset", false}});
    command.reportsErrors = false;
    runAsyncCmd(command, [this, load](const Answer& answer) {
        if (!load_.isCurrent(load)) return;
        giveUp();
        answer.ok() ? run() : use<LoginDialogs>().show(answer);
    });
}

void LoadOwnerDataCmd::finish() {
    FarmLoad::releaseUnusedData();
    hadLoadComplete_ = true;
    load_.end();
    const std::string visit = std::exchange(game().app().visitExternalFarm, {});
    if (visit.empty()) {
        send(COMPLETE);
        use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    } else {
        use<LoadFriendDataCmd>().runByAddress(visit);
    }
    ++runCount_;
}

}
