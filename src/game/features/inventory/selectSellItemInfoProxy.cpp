/*
 * Holds the ticked stacks as pairs of slot key and item type and adds up what they sell for. The
 * stacks themselves are looked up anew with findStack(), so the counts are current.
 */
#include "game/features/inventory/selectSellItemInfoProxy.h"

#include "common/Saturate.h"
#include "common/records/types/Rows.h"

namespace game {

using common::Id;
using common::PriceRow;

void selectSellItemInfoProxy::setSelectMode(bool on) {
    selectMode_ = on;
    if (!on) resetSellInfoList();
}

void selectSellItemInfoProxy::setSellInfoList(const Id& key, const Id& itemTypeId) {
    if (selection_.erase(key) == 0) selection_.emplace(key, itemTypeId);
}

void selectSellItemInfoProxy::forgetGoneStacks(const InventoryTab& tab) {
    std::erase_if(selection_, [&](const auto& tick) {
        const auto stack = findStack(game(), tab, tick.first);
        return !stack || stack->itemTypeId != tick.second;
    });
}

std::vector<Id> selectSellItemInfoProxy::getSelectSlotList() const {
    std::vector<Id> keys;
    for (const auto& [key, type] : selection_) keys.push_back(key);
    return keys;
}

std::vector<PriceRow> selectSellItemInfoProxy::getTotalSelectSellPrice(const InventoryTab& tab) const {
    std::vector<PriceRow> total;
    for (const auto& [key, type] : selection_) {
        // The count is that of whatever lies in the slot now, the price that of the ticked type,
        // so forgetGoneStacks() has to come first when slots may have changed.
        const auto stack = findStack(game(), tab, key);
        if (!stack) continue;
        for (const PriceRow& row : stackTypeOf(game(), tab, type).sellPrice) {
            auto sum = std::ranges::find(total, row.id, &PriceRow::id);
            if (sum == total.end()) sum = total.insert(sum, {row.attr, row.id, 0});
            // In double, a large product can't overflow an integer before it is saturated. Stacks
            // of 3 and 2 at 10 each give 30, then 50.
            sum->amount = common::saturate(sum->amount + static_cast<double>(row.amount) * stack->num);
        }
    }
    return total;
}

}
