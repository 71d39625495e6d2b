#pragma once
#include "common/StaticRecords.h"

namespace common {

// The candy price for skipping this many seconds.
int getRequireMagicNum(int seconds);

// A type's unlockPrice as one amount.
struct UnlockPrice {
    enum class Type { NONE, MONEY, CASH };
    Type unlockPriceType = Type::NONE;
    int unlockPrice = 0;
    bool operator==(const UnlockPrice&) const = default;
};
// Only the first row counts. Empty when that asks for something other than gold or candy.
std::optional<UnlockPrice> setBuyPriceInfo(const std::vector<UnlockPriceRow>& unlockPrice);

}
