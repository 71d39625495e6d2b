#include "game/lib/ErrorHook.h"

#include "engine/Engine.h"
#include "game/lib/SendScriptReportCmd.h"

namespace game {

ErrorHook::ErrorHook(Game& game)
    : Module(game) {
    engine::Engine::get().onError = [this](const std::string& what) { caught(what); };
}

ErrorHook::~ErrorHook() { engine::Engine::get().onError = nullptr; }

void ErrorHook::report(const std::string& text) { use<SendScriptReportCmd>().run(text); }

void ErrorHook::caught(const std::string& what) {
    report("error: " + what);
    // Deferred, as the exception may have come during startup. If the message box fails too, only the report
    // remains.
    if (!std::exchange(notified_, true))
        engine::Engine::get().post(game().whileRunning([this] { send(SCRIPT_ERROR); }));
}

}
