#pragma once
#include "game/lib/Module.h"

namespace game {

// The way to the farm for whoever plays: over the terms to an account, the game's data and the login.
class MainEntry : public Module {
public:
    using Module::Module;

    void run();
    // Whatever is still missing is done first, so this is also the way back after trouble.
    void comeHome();
    // The player had no account yet when this run began.
    bool isFirstStart() const { return isFirstStart_; }

private:
    void begin();
    void generateGuestID();
    void checkPatchVersion();

    bool isFirstStart_ = false;
};

}
