/*
 * Compares the room that the decorations give with the number of pets. Sums saturate, so huge
 * values can't wrap around.
 */
#include "game/model/pets/HappyPointCalculator.h"

#include "common/Saturate.h"
#include "common/records/types/Deco.h"
#include "common/rules/Farms.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"

namespace game {

int HappyPointCalculator::getHappyPoint() const {
    int room = 0;
    for (const DecoRecord& deco : use<CurrentDecoListProxy>().getList())
        room = common::saturatedSum(room, common::getHappyPoint(deco, use<EnvironmentData>()));
    return room;
}

int HappyPointCalculator::getConsumptionHappyPoint() const {
    // Counts only pets that belong to the farm's owner.
    return use<CurrentPetListProxy>().getNumberOfPetOfTargetUser(use<CurrentFarmInfoProxy>()->userId);
}

bool HappyPointCalculator::isOverPopulation(int more) const {
    // A full farm isn't over: with room for 10, 9 pets and 1 more pass.
    return getHappyPoint() < common::saturatedSum(getConsumptionHappyPoint(), more);
}

bool HappyPointCalculator::isOverPopulationWhenSellDeco(const common::DecoType& type) const {
    // Losing room for 4 equals gaining 4 pets.
    return isOverPopulation(type.population);
}

}
