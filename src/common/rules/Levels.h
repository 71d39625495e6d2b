#pragma once
#include "common/records/types/Settings.h"

namespace common {

// The total experience at which a level begins.
int getExp(int level, const Settings& settings);

// The experience from this level to the next; 0 at the maximum level.
int getLevelSpan(int level, const Settings& settings);

// Whether a beginner's advantage still covers the farm of an owner of this level.
bool isProtected(int ownerLevel, int NewbieAdvantage::* upTo, const Settings& settings);

// How many gold fields a player of this level may own.
int getCurLevelSlotLimitNum(int level, const Settings& settings);

// How many fields of a FieldType a player of this level may own.
int fieldLimit(int fieldType, int level, const Settings& settings);

// The next level that allows more gold fields; the last level when none does.
int getNextSlotLimitUnlockLevel(int level, const Settings& settings);

}
