/*
 * Counts a player's progress towards a goal, for quests and craft orders alike. goalCount picks
 * the source by the goal's attribute: the item slots, the player's progress, the pets or the
 * battle standing. Nothing is stored or changed, so it can be asked at any time, and isMet
 * compares its result with the amount wanted.
 */
#include "server/features/quests/Goals.h"

#include "common/records/types/Item.h"
#include "common/records/types/Quest.h"
#include "common/rules/Actions.h"
#include "server/model/BattleTeam.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

// Stacks beyond the slots that the player owns don't count.
std::int64_t usableNum(Call& call, const Id& itemTypeId) {
    const EtcItemType* type = call.data.itemTypeList.find(itemTypeId);
    // The slot limit is applied only to ordinary items with a capacity; the others count in full.
    if (!type || type->inventoryCapacity <= 0 || type->isFunctional) return call.items.num(itemTypeId);
    std::int64_t num = 0;
    for (const InventoryRecord& slot : call.items.usableSlots(InvenType::ITEM))
        if (slot.itemTypeId == itemTypeId) num += slot.num;
    return num;
}

// Computed actions have no counter of their own: their number is that of the pets which fit the
// action now, so it can fall again.
std::int64_t actionNum(Call& call, const Id& actionId) {
    if (!isComputedAction(actionId)) return PlayerProgress(call).actionNum(actionId);
    return std::ranges::count_if(call.storage.all<PetRecord>(call.player), [&](const PetRecord& pet) {
        return countsForAction(actionId, pet, call.data);
    });
}

}

std::int64_t goalCount(Call& call, const QuestGoal& goal) {
    const auto& [attr, id, amount] = goal.requirements;
    const PlayerProgress progress(call);
    switch (attr) {
        using enum Attr;
    case ITEM: return usableNum(call, id);
    case DECO: return progress.placedDecoNum(id);
    case PET: return progress.petNum(id);
    case ACTION: return actionNum(call, id);
    case EXTEND: return progress.farmSize();
    case SCORE: return call.storage.find<BattleStanding>(call.player).value_or(BattleStanding()).score;
    // Nothing is counted for these, so a goal with an amount of 1 or more stays unmet.
    case PLANT:
    case CHARGE:
    case UNKNOWN: break;
    }
    return 0;
}

}
