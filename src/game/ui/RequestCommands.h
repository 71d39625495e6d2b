#pragma once
#include "common/records/Request.h"
#include "engine/Node.h"
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

using common::RequestInfo;

// A command about one request. Each has a `RUN`, which is dropped while the same request is in flight.
struct RequestCmd : BaseLanholmApiCmd {
    RequestCmd(const char* endpoint, const RequestInfo& request, const std::vector<Parameter>& more = {});
};

// The busy indicator shows meanwhile.
struct SendRequestCmd : RequestCmd {
    SendRequestCmd(const RequestInfo& request, const std::string& playerName);
    static void RUN(Game& game, const RequestInfo& request, std::function<void(const Answer&)> callback = {});
};

// A request that an NPC leaves for the player. A progress bar shows on the node.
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
