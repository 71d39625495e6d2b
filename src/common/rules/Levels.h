#pragma once
#include "common/StaticRecords.h"

namespace common {

// All experience that a player has gathered when a level begins.
int getExp(int level, const Settings& settings);

// What it takes to leave a level; 0 at the highest.
int getLevelSpan(int level, const Settings& settings);

// Fields for gold that a player of this level may own.
int getCurLevelSlotLimitNum(int level, const Settings& settings);

// The next level that allows more of them; the last level when none does.
int getNextSlotLimitUnlockLevel(int level, const Settings& settings);

}
