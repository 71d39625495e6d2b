#pragma once
#include "game/lib/Module.h"

namespace Lanholm {
class FarmUpdater;
}

namespace game {

// What happens between the splash and the game: it finds out which servers it belongs to and whether they let
// it play, and brings its files up to date.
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
