#include "game/loading/LoadFriendDataCmd.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/InputModeProxy.h"

namespace game {

void LoadFriendDataCmd::run(const Id& userId) {
    if (running()) return;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING, userId);
    ask("friendId", userId.text());
}

void LoadFriendDataCmd::runByAddress(const std::string& word) {
    if (running()) return;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    ask("externalId", word);
}

void LoadFriendDataCmd::ask(const char* by, const std::string& whom) {
    const auto load = load_.begin(use<GameTimer>().hold());
    send(BEGIN);
    BaseLanholmApiCmd command("getFriendData.php", {{"userId", PLAYER}, {by, whom}});
    command.appliesAnswer = false;
    command.reportsErrors = false;
    runAsyncCmd(command, [this, load](const Answer& answer) {
        if (!load_.isNow(load)) return;
        load_.end();
        arrived(answer);
    });
}

void LoadFriendDataCmd::arrived(const Answer& answer) {
    if (answer.ok() && !answer["updatedFarms"].empty()) {
        use<DispatchResponseCmd>().load(DispatchResponseCmd::VISIT, answer);
        FarmLoad::releaseUnusedData();
        send(COMPLETE);
    } else {
        send(FAIL, answer);
    }
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
}

}
