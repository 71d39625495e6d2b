#pragma once
#include "common/records/types/Rows.h"

namespace common {

// The player's progress, as lock conditions query it. Pets in the stock don't count.
class Progress {
public:
    virtual ~Progress() = default;
    virtual int level() const = 0;
    virtual int farmSize() const = 0;
    virtual int adultPetNum() const = 0;
    virtual int babyPetNum() const = 0;
    virtual int friendNum() const = 0;
    virtual bool isCompleteQuest(const Id& questTypeId) const = 0;
    virtual bool isDoingQuest(const Id& questTypeId) const = 0;
    virtual int petNum(const Id& petTypeId) const = 0;
    virtual std::int64_t itemNum(const Id& itemTypeId) const = 0;
    virtual int placedDecoNum(const Id& decoTypeId) const = 0;
    virtual int actionNum(const Id& actionId) const = 0;
};

// An unmet lock condition: a bound, or things to own or to have done.
struct UnmetCondition {
    std::string_view name; // as in the lock condition: "minLevel", "questDone" ..
    int value = 0;
    std::vector<Id> ids;
};

std::vector<UnmetCondition> unmetConditions(const LockBy& lock, const Progress& player);

// Without a condition nothing is locked.
bool isLock(const std::optional<LockBy>& lock, const Progress& player);

}
