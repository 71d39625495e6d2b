#include "game/lib/ErrorHook.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "game/lib/ServerRoad.h"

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
    use<ServerRoad>().report(seen);
}

void ErrorHook::caught(const std::string& what) {
    report("error: " + what);
    // In a later frame: the failure may have struck while the game was still being put together. If the box
    // itself fails, the log has to do.
    if (!std::exchange(told_, true))
        engine::Engine::get().post(game().whileRunning([this] { send(SCRIPT_ERROR); }));
}

}
