#pragma once
#include "common/StaticRecords.h"

namespace common {

// The candy price for skipping this many seconds.
int getRequireMagicNum(int seconds);

// Inventory slots are bought a page at a time.
inline constexpr int SLOTS_PER_PAGE = 10;
// What the next page of the inventory "deco" or "item" costs. Empty when the settings name no price.
std::vector<PriceRow> inventoryPagePrice(const InvenSlotPrices& prices, std::string_view invenType,
                                         int ownedSlots);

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
