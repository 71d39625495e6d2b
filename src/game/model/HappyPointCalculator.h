#pragma once
#include "game/lib/Module.h"

namespace game {

// Whether the houses of the farm on screen have room for all its pets.
class HappyPointCalculator : public Module {
public:
    using Module::Module;

    int getHappyPoint() const; // the pet capacity
    // Whether the capacity is exceeded, or would be with `more` pets.
    bool isOverPopulation(int more = 0) const;
};

}
