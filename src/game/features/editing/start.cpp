#include "game/features/editing/EditModeBar.h"
#include "game/features/editing/ModeBanner.h"

namespace game {

void startEditing(Game& game) {
    game.start<ModeBanner>();  // the banner that says what to do, and how to leave the mode
    game.start<EditModeBar>(); // what is edited, and clearing all of it away
}

}
