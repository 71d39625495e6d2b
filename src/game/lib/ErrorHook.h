#pragma once
#include "game/lib/Module.h"

#include <string>

namespace game {

// Handles uncaught exceptions: only the throwing callback is aborted, the game goes on, and the player is
// offered a restart.
class ErrorHook : public Module {
public:
    explicit ErrorHook(Game& game);
    ~ErrorHook() override;

    // The player is to be offered a restart: after the first exception of a run, and after the refusal
    // CANNOT_BUILD_THERE.
    static constexpr Notice<> SCRIPT_ERROR{"ScriptError"};

    // Reports to the log and the server, each text once per run, with keys, tokens and secrets redacted.
    void report(const std::string& text);

private:
    void caught(const std::string& what);

    bool notified_ = false;
};

}
