#pragma once
#include "common/StaticData.h"
#include "common/records/Pet.h"

namespace common {

// Some actions are no counters: they stand for the number of full-quality pets of a kind.
bool isComputedAction(const Id& actionId);
// Whether the pet counts for such an action.
bool countsForAction(const Id& actionId, const PetRecord& pet, const StaticData& data);

}
