#pragma once
#include "common/Record.h"

namespace common {

// A craft in progress. A recipe's craft id is its item type.
struct CraftingSlotInfo {
    static constexpr int FINISHED = -1;

    Id craftId;
    int slotIndex = 0;           // from 1
    int remainingCompleteAt = 0; // seconds, or FINISHED

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::craftId>("craftId"),
        member<&R::slotIndex>("slotIndex"),
        member<&R::remainingCompleteAt>("remainingCompleteAt"),
    };
};

inline void passTime(CraftingSlotInfo& craft, int seconds) {
    int& left = craft.remainingCompleteAt;
    if (left > 0) left = left > seconds ? left - seconds : CraftingSlotInfo::FINISHED;
}

// How many crafts of a recipe can run at once.
struct CraftSlotNumInfo {
    Id craftId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::craftId>("craftId"), member<&R::num>("num")};
};

inline constexpr int MOST_CRAFT_SLOTS = 5;

// In candies.
constexpr int priceOfCraftSlot(int slotIndex) {
    constexpr int PRICES[MOST_CRAFT_SLOTS] = {0, 1, 3, 5, 10};
    return slotIndex >= 1 && slotIndex <= MOST_CRAFT_SLOTS ? PRICES[slotIndex - 1] : 0;
}

}
