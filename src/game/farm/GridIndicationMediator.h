#pragma once
#include "game/lib/Module.h"

namespace game {

// Shows the grid of the farm while something can be placed or moved, and in the flat view.
class GridIndicationMediator : public Module {
public:
    explicit GridIndicationMediator(Game& game);

    void refreshGrid(); // also when something was moved or turned
    bool isGridNeeded() const;
};

}
