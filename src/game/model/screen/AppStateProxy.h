#pragma once
#include "game/lib/Module.h"

namespace game {

// What the app as a whole is about.
struct AppStateProxy : Module {
    using Module::Module;

    // Each return to the foreground checks for a patch, and restarts the game if there is one. Off while the
    // player was sent to another app, such as the store, and has to come back to the same screen.
    bool foregroundToRestartGame = true;
};

}
