#include "game/hud/TakableItemProxy.h"

#include "common/records/Item.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/SpecialPoint.h"

namespace game {

namespace ItemType = common::ItemType;

engine::Point TakableItemProxy::getItemGoalPoint(const common::Id& itemTypeId) const {
    if (itemTypeId == ItemType::CASH) return use<RightTopUIMediator>().getCandyGoalPoint();
    const bool isCounted = itemTypeId == ItemType::MONEY || itemTypeId == ItemType::EXP;
    if (!isCounted) return SpecialPoint::getPoint(SpecialPoint::PT_LEFT_MIDDLE);
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return SpecialPoint::getPoint(SpecialPoint::PT_RIGHT_BOTTOM);
    return itemTypeId == ItemType::MONEY ? use<RightTopUIMediator>().getGoldGoalPoint()
                                         : use<LeftTopUIMediator>().getExpGoalPoint();
}

}
