/*
 * Loads another player's farm with one request and shows it. A visit takes a ticket, announces
 * itself, asks the server, and then either fills the lists and runs the added steps or reports a
 * failure. The ticket is checked when the answer comes and between steps, so giveUp() stops the
 * visit at either point.
 */
#include "game/loading/LoadFriendDataCmd.h"

#include "common/Log.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

void LoadFriendDataCmd::visit(const FriendInfo& info) {
    if (running()) return common::log("LoadFriendDataCmd Error : already visiting..");
    const auto load = load_.begin(use<GameTimer>().hold());
    friendInfo_ = info;
    // The mode is set before BEGIN, because the loading screen reads it while it handles that
    // notice.
    if (info.userId)
        use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING, *info.userId);
    else
        use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    send(BEGIN, info);
    BaseLanholmApiCmd command(
        "getFriendData.php",
        {{"userId", PLAYER}, {"friendId", info.userId}, {"externalId", info.externalId}});
    command.sendsLoginKey = command.appliesAnswer = command.appliesReloadInfo = command.reportsErrors = false;
    runCmd(command, [this, load](const Answer& answer) {
        if (!load_.isCurrent(load)) return;
        // An accepted answer that brings no farm counts as a failure too.
        answer.ok() && !answer["updatedFarms"].empty() ? loadFarm(load, answer) : fail(answer);
    });
}

void LoadFriendDataCmd::loadFarm(const FarmLoad::Ticket& load, const Answer& answer) {
    use<DispatchResponseCmd>().load(DispatchResponseCmd::VISIT, answer);
    load_.runSteps(load, {ReleaseUnusedDataCmd, SequenceCmd(steps_)}, [this, answer] {
        use<DispatchResponseCmd>().applyMember(answer, "updatedActions");
        // Ended before COMPLETE, so an observer of that notice can already start another load.
        load_.end();
        send(COMPLETE);
        use<InputModeProxy>().redraw(InputModeProxy::DEFAULT);
    });
}

void LoadFriendDataCmd::fail(const Answer& answer) {
    send(FAIL, answer);
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    // Ended last: a visit started by an observer of FAIL would still be ignored.
    load_.end();
}

}
