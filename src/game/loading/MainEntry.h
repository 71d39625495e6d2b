#pragma once
#include "game/lib/Module.h"

namespace game {

// The start-up sequence of the game: terms, guest account, static game data, login.
class MainEntry : public Module {
public:
    using Module::Module;

    void run();
    // Runs the steps that are still missing, so it also serves as the retry after an error.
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
