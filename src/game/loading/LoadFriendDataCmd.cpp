#include "game/loading/LoadFriendDataCmd.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/InputModeProxy.h"

namespace game {

void LoadFriendDataCmd::run(const Id& userId) {
    if (running()) return;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING, userId);
    request("friendId", userId.text());
}

void LoadFriendDataCmd::runByAddress(const std::string& word) {
    if (running()) return;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    request("externalId", word);
}

void LoadFriendDataCmd::request(const char* by, const std::string& value) {
    const auto load = load_.begin(use<GameTimer>().hold());
    send(BEGIN);
    BaseLanholmApiCmd command("getFriendData.php", {{"userId", PLAYER}, {by, value}});
    command.appliesAnswer = false;
    command.reportsErrors = false;
    runAsyncCmd(command, [this, load](const Answer& answer) {
        if (!load_.isCurrent(load)) return;
        load_.end();
        onAnswer(answer);
    });
}

void LoadFriendDataCmd::onAnswer(const Answer& answer) {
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
