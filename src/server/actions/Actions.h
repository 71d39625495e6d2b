#pragma once
#include "common/records/Action.h"
#include "server/Call.h"

namespace server {

template <> struct Shelf<common::ActionRecord> {
    static constexpr std::string_view KIND = "action";
    static Id key(const common::ActionRecord& action) { return action.actionId; }
};

inline constexpr int VISIT_ACTION = 72;

/// Counts that the player did it once more, and tells the game.
void countAction(Call& call, const Id& actionId);

}
