#pragma once
#include "game/lib/Module.h"

namespace game {

// Tells the player why the server doesn't let them in, and what can be done. Each answer tries again.
class LoginDialogs : public Module {
public:
    using Module::Module;
    void show(const Answer& login) const;

private:
    void notifyBlockedUser() const;
    void checkUnregisterUser() const;
    void cancelRemoval() const;
    void offerNewFarm() const;
    void showErrorAndRetry(const std::string& text) const;
    void tryAgain() const;
};

}
