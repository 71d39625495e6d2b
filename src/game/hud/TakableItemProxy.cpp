/*
 * Picks the landing point by item and farm: gold, candies and experience go to their counters on
 * the player's own farm and to the lower right elsewhere, while other items go to the middle of
 * the left side on any farm.
 */
#include "game/hud/TakableItemProxy.h"

#include "common/records/Item.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/SpecialPoint.h"

namespace game {

namespace ItemType = common::ItemType;

engine::Point TakableItemProxy::getItemGoalPoint(const common::Id& itemTypeId) const {
    const bool isCounted =
        itemTypeId == ItemType::MONEY || itemTypeId == ItemType::CASH || itemTypeId == ItemType::EXP;
    if (!isCounted) return SpecialPoint::getPoint(SpecialPoint::PT_LEFT_MIDDLE);
    // Other farms show no counters.
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return SpecialPoint::getPoint(SpecialPoint::PT_RIGHT_BOTTOM);
    if (itemTypeId == ItemType::EXP) return use<LeftTopUIMediator>().getExpGoalPoint();
    return itemTypeId == ItemType::CASH ? use<RightTopUIMediator>().getCandyGoalPoint()
                                        : use<RightTopUIMediator>().getGoldGoalPoint();
}

}
