#include "lanholm/App.h"

#include "engine/Engine.h"
#include "lanholm/FarmScriptProxy.h"

namespace Lanholm {

using engine::Engine;

App::App() = default;

App::~App() {
    Engine::get().root().removeAllChildren();
    run_.reset();
}

void App::restartGame(const std::string& entry) {
    if (nextEntry_) return;
    nextEntry_ = entry;
    Engine::get().atFrameEnd([this] { startAnew(); });
}

void App::startAnew() {
    // The scene goes first: its nodes may still tell the run that they leave.
    Engine::get().root().removeAllChildren();
    run_.reset();
    network_.stopAll();
    FarmScriptProxy::shared().setScriptNotificationCallback({});
    const std::string entry = *std::exchange(nextEntry_, std::nullopt);
    run_ = makeRun(entry);
}

}
