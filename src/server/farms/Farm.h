#pragma once
#include "server/Call.h"

namespace server {

// Every player has one farm.
inline constexpr int FARM_ID = 1;

// The game's clock and ours round apart, so what is over in so many seconds is over.
inline constexpr int EARLY = 2;

// Makes a farm as it is planned; what has no id yet gets one.
void layOut(Call& call, FarmPlan plan, const Id& owner);

// Brings a farm up to date: crops ripen and wither, meals end, neglected sheep fall ill.
void settleFarm(Call& call, const Id& owner);

// Moves a field through all its stages that are over.
void settleField(Call& call, common::FieldRecord& field);

// The player's own field that a command names, as it stands now. A refusal from here on sends it back.
common::FieldRecord askedField(Call& call);

// What stands on a farm.
common::Placement groundOf(Call& call, const Id& owner);

Id newFieldId(Call& call);
Id newDecoId(Call& call);

// The crop is eaten: the field is done, and the pet has wool to grow, of which the answer tells.
void endMeal(Call& call, common::FieldRecord& field, int passed = 0);

// What a pet would like next.
Id newWish(Call& call, const Id& owner);

}
