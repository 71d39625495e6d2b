#pragma once
#include "common/Id.h"
#include "engine/Geometry.h"
#include "game/lib/Module.h"

namespace game {

// Where on the screen a gained item lands.
class TakableItemProxy : public Module {
public:
    using Module::Module;

    engine::Point getItemGoalPoint(const common::Id& itemTypeId) const;
};

}
