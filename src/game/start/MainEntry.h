#pragma once
#include "game/lib/Module.h"

namespace game {

// The way of a run that plays the game: to an account, then to its farm.
class MainEntry : public Module {
public:
    using Module::Module;
    void run();

private:
    void generateGuestID();
    void start();
};

}
