#pragma once
#include "common/Hold.h"
#include "game/lib/Module.h"

namespace game {

// What happens when the player returns to the app.
class AppStateProxy : public Module {
public:
    using Module::Module;

    // Each return to the foreground checks for a patch, and restarts the game if there is one, or no answer.
    bool foregroundToRestartGame() const { return !stay_.isHeld(); }
    // As long as the token lives, a return doesn't restart the game: the player was sent to another app, such
    // as the store, and has to come back to the same screen.
    [[nodiscard]] Token stayOnReturn() { return stay_.take(); }

private:
    common::Hold stay_;
};

}
