#pragma once
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// The HUD of the modes in which something is arranged, placed or chosen on the farm: a banner that says what
// to do, and the button that leaves the mode.
class ModeBanner : public Module {
public:
    explicit ModeBanner(Game& game);

    void onExitEditMode();

private:
    void showPrompt();
    void refusePlace();
    void slideUp(const UiEvent& event);
};

}
