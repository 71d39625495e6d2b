// Counters of what the player has done, for quests and lock conditions.
#include "common/Constants.h"
#include "server/core/Feature.h"
#include "server/model/PlayerProgress.h"

namespace server {

// How many actions the player's game has reported within one second.
struct ActionReports {
    // Compared with the current second: a report from another second starts the count anew.
    std::int64_t second = 0;
    int num = 0;
    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::second>("second"), member<&R::num>("num")};
};

template <> struct Shelf<ActionReports> {
    static constexpr std::string_view KIND = "actionReports";
    static Id key(const ActionReports&) { return {}; }
};

namespace {

using namespace common;

constexpr int MOST_REPORTS_A_SECOND = 5;
constexpr int REPORTED_ACTIONS[] = {ACTION_TYPE::ACTION_CARE_FRIEND_CROP,
                                    ACTION_TYPE::ACTION_JJUJJU_FRIEND_PET,
                                    ACTION_TYPE::ACTION_REPORT_STEAL_PET, ACTION_TYPE::ACTION_CHECK_ANNOUNCE,
                                    ACTION_TYPE::ACTION_BATH_FRIEND_PET};

// Saves the stored count plus one, so each call counts exactly one action.
void raiseCounter(Call& call, const Id& actionId) {
    call.save(ActionRecord{actionId, PlayerProgress(call).actionNum(actionId) + 1});
}

void addAction(Call& call) {
    const int actionId = call.number("actionId");
    auto reports = call.storage.find<ActionReports>(call.player).value_or(ActionReports());
    // Sets the second and puts num back to 0.
    if (reports.second != call.now()) reports = {call.now()};
    // The id is checked first, so one that isn't listed never raises num. The fifth report in a
    // second passes, the sixth makes num 6 and is refused. The throw skips the save below.
    if (std::ranges::count(REPORTED_ACTIONS, actionId) == 0 || ++reports.num > MOST_REPORTS_A_SECOND)
        throw Refusal{ADD_ACTION_FAIL};
    call.storage.save(call.player, reports);
    raiseCounter(call, actionId);
}

// Opening a screen counts only while the quest that introduces it runs.
template <int QUEST> void openScreen(Call& call) {
    // Raises nothing itself: countAction does so after the request, unless didNothing is set here.
    call.didNothing = !PlayerProgress(call).isDoingQuest(QUEST);
}

// Runs after a request and looks up its endpoint in the content's table of actions. Endpoints that
// aren't in it, and requests that had no effect, leave the counters alone.
void countAction(Call& call, std::string_view endpoint) {
    const auto counted = call.world.content.actions.find(endpoint);
    if (call.didNothing || counted == call.world.content.actions.end()) return;
    raiseCounter(call, counted->second);
}

void addToLogin(Call& call) {
    call.answer.set("updatedActions", call.storage.all<ActionRecord>(call.player));
}

struct ActionPlan {
    std::vector<ActionRecord> actions; // [[id, count], ..]
    template <class R> static constexpr Member MEMBERS[] = {member<&R::actions>("actions")};
};

// Sets each counter to the planned count, whatever it was before; nothing is added up.
void prepare(Call& call, const ActionPlan& plan) {
    for (const ActionRecord& action : plan.actions) call.save(action);
}

constexpr Endpoint ENDPOINTS[] = {
    {"addAction.php", addAction},
    {"addInviteFuntionalAction.php", openScreen<363>},
    {"addTradingPostAction.php", openScreen<230>},
    {"inviteCharmBattleActionCmd.php", openScreen<371>},
};

}

// afterRequest makes countAction see the requests of other features too, so they needn't raise
// these counters themselves.
extern const Feature ACTIONS{.endpoints = ENDPOINTS,
                             .addToLogin = addToLogin,
                             .afterRequest = countAction,
                             .plan = planPart<ActionPlan, prepare>()};

}
