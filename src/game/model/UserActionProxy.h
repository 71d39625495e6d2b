#pragma once
#include "common/records/Action.h"
#include "game/model/ListProxy.h"

namespace game {

// How often the player has done what quests and locks count.
class UserActionProxy
    : public ListProxy<UserActionProxy, common::ActionRecord, &common::ActionRecord::actionId> {
public:
    explicit UserActionProxy(Game& game)
        : ListProxy(game) {
        updateFrom(DispatchResponseCmd::LOGIN, "updatedActions");
        updateListFrom("updatedActions");
        updateListFrom("removedActions"); // they come with their new counts
    }

    int getActionNum(const Id& actionId) const {
        const common::ActionRecord* action = find(actionId);
        return action ? action->num : 0;
    }
};

}
