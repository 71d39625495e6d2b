// Counters of what the player has done, for quests and lock conditions.
#include "server/core/Feature.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

void countAction(Call& call, std::string_view endpoint) {
    const auto counted = call.world.content.actions.find(endpoint);
    if (call.didNothing || counted == call.world.content.actions.end()) return;
    const Id& actionId = counted->second;
    call.save(ActionRecord{actionId, PlayerProgress(call).actionNum(actionId) + 1});
}

void addToLogin(Call& call) {
    call.answer.set("updatedActions", call.storage.all<ActionRecord>(call.player));
}

struct ActionPlan {
    std::vector<ActionRecord> actions; // [[id, count], ..]
    template <class R> static constexpr Member MEMBERS[] = {member<&R::actions>("actions")};
};

void prepare(Call& call, const ActionPlan& plan) {
    for (const ActionRecord& action : plan.actions) call.save(action);
}

}

extern const Feature ACTIONS{
    .addToLogin = addToLogin, .afterRequest = countAction, .plan = planPart<ActionPlan, prepare>()};

}
