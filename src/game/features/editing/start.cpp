#include "game/features/editing/EditModeBar.h"
#include "game/features/editing/ModeBanner.h"

namespace game {

void startEditing(Game& game) {
    game.start<ModeBanner>();  // the banner that says what to do, and how to leave the mode
    game.start<EditModeBar>(); // the buttons of edit mode: which layer is edited, and storing all of it
}

}
