/*
 * Adds up the pet capacity that the current decorations give and compares it with the number of
 * current pets, reading both lists afresh at each call.
 */
#include "game/model/HappyPointCalculator.h"

#include "common/rules/Farms.h"
#include "game/model/DecoLists.h"
#include "game/model/EnvironmentData.h"
#include "game/model/PetLists.h"

namespace game {

int HappyPointCalculator::getHappyPoint() const {
    int room = 0;
    for (const DecoRecord& deco : use<CurrentDecoListProxy>().getList())
        room += common::getHappyPoint(deco, use<EnvironmentData>());
    return room;
}

bool HappyPointCalculator::isOverPopulation(int more) const {
    // A full farm isn't over: 10 places and 10 pets give 10 < 10, false, but `more` = 1 gives 10 <
    // 11, true.
    return getHappyPoint() < static_cast<int>(use<CurrentPetListProxy>().getListN()) + more;
}

}
