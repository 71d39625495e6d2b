#pragma once
#include "game/lib/Module.h"

namespace game {

// Tells the player that their account is blocked, and restarts the game. After a block without an end they
// begin anew. Otherwise the account stays on the device: its key is the only way back to the farm.
class NotifyBlockedUserCmd : public Module {
public:
    using Module::Module;
    void run() const;
};

// Lets the player withdraw a pending deletion of their account, or leave that account and begin anew.
class CheckUnregisterUserCmd : public Module {
public:
    using Module::Module;
    void run(std::function<void()> done) const; // `done` after the attempt to withdraw the deletion

private:
    void cancelRemoval(const std::function<void()>& done) const;
    void confirmLeaving(const std::function<void()>& done) const;
    void leave() const;
};

// The message boxes for a refused login. Each ends in another attempt or in a restart.
class LoginDialogs : public Module {
public:
    using Module::Module;
    void show(const Answer& login) const;

private:
    void offerNewFarm() const;
    void tryAgain() const;
};

}
