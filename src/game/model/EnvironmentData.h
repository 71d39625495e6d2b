#pragma once
#include "common/StaticData.h"
#include "game/lib/Module.h"

namespace game {

// The static game data of this run: use<EnvironmentData>().typeOf(pet)->rareness.
class EnvironmentData : public Module, public common::StaticData {
public:
    using Module::Module;
};

}
