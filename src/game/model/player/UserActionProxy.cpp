/*
 * Takes the player's action counters from server answers and tells how often an action was done;
 * for computed ids it counts matching pets instead.
 */
#include "game/model/player/UserActionProxy.h"

#include "common/rules/Actions.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"

namespace game {

UserActionProxy::UserActionProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedActions");
    updateListFrom("updatedActions");
    updateListFrom("removedActions"); // they come with their new counts
}

int UserActionProxy::getActionNum(const Id& actionId) const {
    // A computed id is counted afresh from the owner's pet list on each call, and any stored
    // record for it is ignored.
    if (common::isComputedAction(actionId))
        return static_cast<int>(
            std::ranges::count_if(use<OwnerPetListProxy>().getList(), [&](const PetRecord& pet) {
                return common::countsForAction(actionId, pet, use<EnvironmentData>());
            }));
    const common::ActionRecord* action = find(actionId);
    return action ? action->num : 0;
}

bool UserActionProxy::isHaveActionNumCount(const Id& actionId, int num) const {
    const common::ActionRecord* action = find(actionId);
    // Without a record the answer is false even for a num of 0.
    return action && num <= action->num;
}

}
