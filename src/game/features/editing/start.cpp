#include "game/features/editing/EditModeBar.h"
#include "game/features/editing/ModeBanner.h"

namespace game {

void startEditing(Game& game) {
    game.start<ModeBanner>();
    game.start<EditModeBar>();
}

}
