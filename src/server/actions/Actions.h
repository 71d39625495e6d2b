#pragma once
#include "common/records/Action.h"
#include "server/Call.h"

namespace server {

template <> struct Shelf<common::ActionRecord> {
    static constexpr std::string_view KIND = "action";
    static Id key(const common::ActionRecord& action) { return action.actionId; }
};

// Counts that the player did once more what this endpoint is for, if that is counted, and tells the game.
void countAction(Call& call, std::string_view endpoint);

}
