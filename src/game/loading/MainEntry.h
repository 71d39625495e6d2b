#pragma once
#include "game/lib/Module.h"

namespace game {

struct LoginData;

// Asks the server for a guest account and saves it as the login record.
class generateGuestIDCmd : public Module {
public:
    using Module::Module;

    void run(std::function<void()> done);
    bool launched() const { return launched_; } // whether this run has asked for an account

private:
    bool launched_ = false;
};

// The start-up sequence of the game: terms, guest account, static game data, login.
class MainEntry : public Module {
public:
    explicit MainEntry(Game& game);

    void run();
    // Runs the steps that are still missing, so it also serves as the retry after an error.
    void comeHome();

private:
    void takeAccount(const LoginData& account) const;
    void VISIT_FRIEND_FARM();
    void checkPatchVersion();

    Token untilFirstFarm_; // the game timer pauses
    Token looksForLink_, linkWaits_;
};

}
