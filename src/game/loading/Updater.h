#pragma once
#include "game/lib/Module.h"

namespace game {

// Runs between the splash and the game: chooses the live or tester servers, checks for maintenance and a
// required version, and downloads patches.
class Updater : public Module {
public:
    using Module::Module;
    void run();

private:
    void checkPlayable();
    void update();
    void updated(int result);
};

}
