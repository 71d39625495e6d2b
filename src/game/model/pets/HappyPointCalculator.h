#pragma once
#include "common/records/types/Deco.h"
#include "game/lib/Module.h"

namespace game {

// Whether the houses of the farm on screen have room for all its pets. Visitors for a meal need none.
class HappyPointCalculator : public Module {
public:
    using Module::Module;

    int getHappyPoint() const;            // the pet capacity
    int getConsumptionHappyPoint() const; // the pets, lambs included
    // Whether the capacity is exceeded, which makes the pets sulk, or would be with `more` pets.
    bool isOverPopulation(int more = 0) const;
    bool isOverPopulationWhenBuyPet() const { return isOverPopulation(1); }
    // Whether the capacity would be exceeded without one house of this type.
    bool isOverPopulationWhenSellDeco(const common::DecoType& type) const;
};

}
