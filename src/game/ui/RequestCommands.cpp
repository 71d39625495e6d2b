/*
 * Builds and runs the commands that send or remove a request between two users. RequestCmd
 * supplies the parameters they share, and each command adds its endpoint, its extra parameters and
 * its reaction to a refusal. Each RUN goes through CommandLauncher with a lock made from the
 * request, so sending and removing the same one exclude each other.
 */
#include "game/ui/RequestCommands.h"

#include "common/Refusals.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

// Receiver, sender and type make up the key: ids 12 and 34 with type "help" give
// "request_12_34_help". The sender's farm and the expiration are left out, so requests that differ
// only in these share a lock.
static std::string lockKey(const RequestInfo& request) {
    return "request_" + request.recverId.text() + '_' + request.senderId.text() + '_' + request.requestType;
}

std::function<bool(Game&, const Answer&)> explainRepeatedReport(const RequestInfo& request) {
    // Only the flag is captured, not the request, so the handler stays valid after the request is
    // gone.
    return [isReport = request.has("report")](Game& game, const Answer& answer) {
        // False leaves other errors, and repeated requests that aren't reports, to the usual
        // handling.
        if (!isReport || answer.error() != common::ALREADY_HAVE_SAME_REQUEST) return false;
        const auto& texts = game.use<LocalizeManager>();
        game.use<MessageBox>().show(
            {.text = texts.getString("TXT_FAIL_REPORT"), .title = texts.getString("TITLE_FAIL_REPORT")});
        return true;
    };
}

RequestCmd::RequestCmd(const char* endpoint, const RequestInfo& request, const std::vector<Parameter>& more)
    : BaseLanholmApiCmd(endpoint,
                        {{"recverId", request.recverId},
                         {"senderId", request.senderId},
                         {"senderFarmId", request.senderFarmId},
                         {"requestType", request.requestType}},
                        more) {}

SendRequestCmd::SendRequestCmd(const RequestInfo& request, const std::string& playerName)
    : RequestCmd("sendRequest.php", request, {{"expiration", request.expiration}, {"name", playerName}}) {
    onRefusal = explainRepeatedReport(request);
}

void SendRequestCmd::RUN(Game& game, const RequestInfo& request,
                         std::function<void(const Answer&)> callback) {
    // The player's name is read at this moment and travels with the command.
    game.use<CommandLauncher>().run(SendRequestCmd(request, game.use<OwnerInfoProxy>()->name),
                                    {.lock = lockKey(request), .busy = true}, std::move(callback));
}

SendRequestFromNpcFarmCmd::SendRequestFromNpcFarmCmd(const RequestInfo& request)
    : RequestCmd("sendRequestFromNpcFarm.php", request, {{"expiration", request.expiration}}) {
    progressText = "PROGRESS_TXT6";
    onRefusal = explainRepeatedReport(request);
}

void SendRequestFromNpcFarmCmd::RUN(Game& game, const RequestInfo& request, std::weak_ptr<engine::Node> node,
                                    std::function<void(const Answer&)> callback) {
    // The node is passed on as a weak pointer, so this call doesn't keep it alive if its screen
    // closes before the answer comes.
    game.use<CommandLauncher>().run(SendRequestFromNpcFarmCmd(request),
                                    {lockKey(request), std::move(node), EffectTime::ETC},
                                    std::move(callback));
}

RemoveRequestCmd::RemoveRequestCmd(const RequestInfo& request)
    : RequestCmd("removeRequest.php", request) {
    // A request that can't be found is already gone, which is what the command was for, so this
    // refusal counts as dealt with.
    onRefusal = [](Game&, const Answer& answer) { return answer.error() == common::CANNOT_FIND_REQUEST; };
}

void RemoveRequestCmd::RUN(Game& game, const RequestInfo& request) {
    // The callback is empty: whoever calls this doesn't learn how it ended.
    game.use<CommandLauncher>().run(RemoveRequestCmd(request), {.lock = lockKey(request)}, {});
}

}
