#pragma once
#include "game/lib/Module.h"

namespace game {

// The message boxes for a refused login. Every button ends in another login attempt.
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
