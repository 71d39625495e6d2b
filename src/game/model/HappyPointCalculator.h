#pragma once
#include "game/lib/Module.h"

namespace game {

// Whether the houses of the farm on screen have room for all its pets.
class HappyPointCalculator : public Module {
public:
    using Module::Module;

    int getHappyPoint() const; // pets that there is room for
    // There are too many, or would be with so many more.
    bool isOverPopulation(int more = 0) const;
};

}
