#pragma once
#include "game/lib/Module.h"

#include <set>
#include <string>

namespace game {

// What becomes of an exception that nobody caught: the callback it was thrown in has ended, the game goes on,
// and the player may start it anew.
class ErrorHook : public Module {
public:
    explicit ErrorHook(Game& game);
    ~ErrorHook() override;

    // Once a run, after the first exception.
    static constexpr Notice<> SCRIPT_ERROR{"ScriptError"};

    // To the log and the server, each text once a run, and never with the values of keys, tokens or secrets.
    void report(const std::string& text);

private:
    void caught(const std::string& what);

    std::set<std::string> reported_;
    bool told_ = false;
};

}
