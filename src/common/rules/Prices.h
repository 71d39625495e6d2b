#pragma once
#include "common/records/Item.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/records/types/Shop.h"

namespace common {

// The candy price for skipping this many seconds.
int getRequireMagicNum(int seconds);

// The price of renaming a pet that has no free renaming.
inline constexpr int RENAME_CANDIES = 3;

// The candies that a pack brings. The player's first purchase brings three tenths of `candyNum` more.
int candiesOf(const CandyInfo& pack, bool isFirstPurchase);

// What the next field of a kind costs, in gold or candies, for who owns so many; and what one is sold for, in
// gold.
int fieldPrice(int fieldType, int owned, const Settings& settings);
int fieldSellPrice(int fieldType, const Settings& settings);

// Inventory slots are bought a page at a time.
inline constexpr int SLOTS_PER_PAGE = 10;
// What the next page of the inventory "deco" or "item" costs. Empty when the settings name no price.
std::vector<PriceRow> inventoryPagePrice(const InvenSlotPrices& prices, InvenType invenType, int ownedSlots);

// The candy price for passing a quest goal of which the player has so much: it falls with the progress,
// except for a farm size or a score. 0 when the goal is not for sale or is met already.
int getPassPrice(const QuestGoal& goal, std::int64_t have);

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
