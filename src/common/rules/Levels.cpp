/*
 * Looks up what a level needs and allows in the tables of the settings. Levels beyond the end of a
 * table get its last entry.
 */
#include "common/rules/Levels.h"

#include "common/Saturate.h"
#include "common/records/Field.h"
#include "common/records/types/Settings.h"

namespace common {
namespace {

// 1-based lookup, clamped to the last entry.
int entry(const std::vector<int>& table, int place) {
    if (table.empty()) return 0;
    // The place must be at least 1, or the index would wrap around; both callers handle lower
    // levels themselves.
    return table[std::min(static_cast<std::size_t>(place), table.size()) - 1];
}

}

int getExp(int level, const Settings& settings) {
    level = std::min(level, settings.maxLevel);
    // The table begins with level 2, so level 3 reads the second entry.
    return level <= 1 ? 0 : entry(settings.expTable, level - 1);
}

int getLevelSpan(int level, const Settings& settings) {
    return saturatedDifference(getExp(saturatedSum(level, 1), settings), getExp(level, settings));
}

bool isProtected(int ownerLevel, int NewbieAdvantage::* upTo, const Settings& settings) {
    return !settings.newbieAdvantage.empty() && ownerLevel <= settings.newbieAdvantage[0].*upTo;
}

int getCurLevelSlotLimitNum(int level, const Settings& settings) {
    return level <= 0 ? 4 : entry(settings.levelSlotLimit, level);
}

int fieldLimit(int fieldType, int level, const Settings& settings) {
    if (fieldType == FIELD_TYPE_GOLD) return getCurLevelSlotLimitNum(level, settings);
    return level >= settings.cashFieldLockBy ? settings.cashFieldLimit : 0;
}

int getNextSlotLimitUnlockLevel(int level, const Settings& settings) {
    const int limit = getCurLevelSlotLimitNum(level, settings);
    const auto& table = settings.levelSlotLimit;
    const auto higher = std::ranges::find_if(table, [&](int entry) { return entry > limit; });
    // An index is one less than its level. In {4, 4, 6}, level 1 finds index 2 and gets level 3.
    // Without a higher entry the distance is the table's size, which is the last level already.
    return static_cast<int>(higher - table.begin()) + (higher == table.end() ? 0 : 1);
}

}
