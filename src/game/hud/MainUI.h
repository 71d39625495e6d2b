#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The main screen over the farm. Its states are the farm's HUD and the full screens (HudScreen): shop,
// inventory, diary and more, each in the layout file of its feature (assets/layout/MainUI). The input mode
// says which of them shows.
class MainUI : public Module, public Layout {
public:
    explicit MainUI(Game& game);
};

}
