/*
 * Keeps a count for each player and action in storage; a counted call answers with the changed
 * record, the ACTIONS feature with all of them.
 */
#include "server/actions/Actions.h"

namespace server {

using common::ActionRecord;

void countAction(Call& call, std::string_view endpoint) {
    const auto counted = call.world.content.actions.find(endpoint);
    if (counted == call.world.content.actions.end()) return;
    const Id& actionId = counted->second;
    // The first time there is no record yet, so counting starts from a new one.
    auto action = call.storage.find<ActionRecord>(call.player, actionId).value_or(ActionRecord{actionId});
    ++action.num;
    call.storage.save(call.player, action);
    call.answer.add("updatedActions", action);
}

// Without this declaration the const object would be visible in this file only.
extern const Feature ACTIONS;
const Feature ACTIONS{
    {}, [](Call& call) { call.answer.set("updatedActions", call.storage.all<ActionRecord>(call.player)); }};

}
