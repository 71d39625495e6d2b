/*
 * Turns settings and what a player owns into prices, without charging anything. Amounts that
 * depend on fractions are worked out as doubles and brought back to int at the end.
 */
#include "common/rules/Prices.h"

#include "common/Saturate.h"
#include "common/records/Field.h"
#include "common/records/Item.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/records/types/Shop.h"

#include <cmath>

namespace common {

int getRequireMagicNum(int seconds) {
    // The price grows with the square root of the time: 72 seconds cost sqrt(1 + 8) - 1 = 2, and a
    // single second still costs 1.
    return seconds > 0 ? static_cast<int>(std::sqrt(seconds / 72.0 + 8) - 1) : 0;
}

std::optional<UnlockPrice> setBuyPriceInfo(const std::vector<UnlockPriceRow>& unlockPrice) {
    // No rows give the type NONE, which differs from the empty result for a price in other goods.
    if (unlockPrice.empty()) return UnlockPrice();
    const UnlockPriceRow& first = unlockPrice.front();
    if (first.id == ItemType::MONEY) return UnlockPrice{UnlockPrice::Type::MONEY, first.amount};
    if (first.id == ItemType::CASH) return UnlockPrice{UnlockPrice::Type::CASH, first.amount};
    return std::nullopt;
}

int candiesOf(const CandyInfo& pack, bool isFirstPurchase) {
    // The bonus is not multiplied: 100 candies with a bonus of 5 bring 135 at first and 105 later.
    return saturate(static_cast<double>(pack.candyNum) * (isFirstPurchase ? 13 : 10) / 10 + pack.bonusCandy);
}

int fieldPrice(int fieldType, int owned, const Settings& settings) {
    if (fieldType == FIELD_TYPE_GOLD) return settings.fieldPrice;
    return owned < std::ssize(settings.cashFieldPrice)
               ? settings.cashFieldPrice[static_cast<std::size_t>(owned)]
               : 0;
}

int fieldSellPrice(int fieldType, const Settings& settings) {
    return fieldType == FIELD_TYPE_GOLD ? settings.fieldSellPrice : settings.cashFieldSellPrice;
}

std::vector<PriceRow> inventoryPagePrice(const InvenSlotPrices& prices, InvenType invenType, int ownedSlots) {
    const std::vector<SlotPrice>& rows = invenType == InvenType::DECO ? prices.deco : prices.item;
    if (rows.empty()) return {};
    const SlotPrice* reached = &rows.front(); // also for a player below the first row
    for (const SlotPrice& row : rows) {
        // Rows must be sorted by rising page, as the search stops at the first one too high. With
        // 25 slots, the last row up to page 2 applies.
        if (row.page > ownedSlots / SLOTS_PER_PAGE) break;
        reached = &row;
    }
    return reached->price;
}

int getPassPrice(const QuestGoal& goal, std::int64_t have) {
    const auto& [attr, id, amount] = goal.requirements;
    if (goal.passPrice <= 0 || amount <= 0 || have >= amount) return 0;
    if (attr == Attr::EXTEND || attr == Attr::SCORE) return goal.passPrice;
    // Rounding up keeps an unmet goal from being free: at a price of 10 with 2 of 3 done, 3.33
    // becomes 4.
    return static_cast<int>(std::ceil(goal.passPrice * (1 - static_cast<double>(have) / amount)));
}

}
