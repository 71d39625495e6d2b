#pragma once
#include "common/records/Request.h"
#include "engine/Node.h"
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

using common::RequestInfo;

// A command about one request from one user to another, such as a call for help. Those below have a `RUN`,
// which does nothing while another `RUN` for the same request is under way.
struct RequestCmd : BaseLanholmApiCmd {
    RequestCmd(const char* endpoint, const RequestInfo& request, const std::vector<Parameter>& more = {});
};

// The busy indicator shows meanwhile.
struct SendRequestCmd : RequestCmd {
    SendRequestCmd(const RequestInfo& request, const std::string& playerName);
    static void RUN(Game& game, const RequestInfo& request, std::function<void(const Answer&)> callback = {});
};

// An NPC's thanks for the report of a thief, which wait at home. A progress bar shows on `node`.
struct SendRequestFromNpcFarmCmd : RequestCmd {
    explicit SendRequestFromNpcFarmCmd(const RequestInfo& request);
    static void RUN(Game& game, const RequestInfo& request, std::weak_ptr<engine::Node> node,
                    std::function<void(const Answer&)> callback = {});
};

struct RemoveRequestCmd : RequestCmd {
    explicit RemoveRequestCmd(const RequestInfo& request);
    static void RUN(Game& game, const RequestInfo& request);
};

// For `onRefusal` of a command that sends this request: tells the player that a thief is reported already.
std::function<bool(Game&, const Answer&)> explainRepeatedReport(const RequestInfo& request);

}
