#pragma once
#include "common/records/types/Deco.h"
#include "game/lib/Module.h"

namespace game {

// Whether the houses of the farm on screen have room for all its pets.
class HappyPointCalculator : public Module {
public:
    using Module::Module;

    int getHappyPoint() const;            // the pet capacity
    int getConsumptionHappyPoint() const; // the pets, lambs included
    // Whether the capacity is exceeded, or would be with `more` pets.
    bool isOverPopulation(int more = 0) const;
    // Whether the farm's own pets lack beds, which makes them sulk. Visitors for a meal need none.
    bool isCrowded() const;
    bool isOverPopulationWhenBuyPet() const { return isOverPopulation(1); }
    // Whether it would be exceeded without one house of this type.
    bool isOverPopulationWhenSellDeco(const common::DecoType& type) const;
};

}
