#include "game/lib/ErrorHook.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "game/lib/ServerConnection.h"

namespace game {

static constexpr size_t LONGEST_REPORT = 2000;

ErrorHook::ErrorHook(Game& game)
    : Module(game) {
    engine::Engine::get().onError = [this](const std::string& what) { caught(what); };
}

ErrorHook::~ErrorHook() { engine::Engine::get().onError = nullptr; }

void ErrorHook::report(const std::string& text) {
    const std::string seen = common::withoutSecrets(text).substr(0, LONGEST_REPORT);
    if (!reported_.insert(seen).second) return;
    common::log(seen);
    use<ServerConnection>().report(seen);
}

void ErrorHook::caught(const std::string& what) {
    report("error: " + what);
    // Deferred to a later frame: the exception may have come during startup. If the message box fails too,
    // only the log remains.
    if (!std::exchange(notified_, true))
        engine::Engine::get().post(game().whileRunning([this] { send(SCRIPT_ERROR); }));
}

}
