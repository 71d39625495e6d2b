#include "lanholm/InappManager.h"

#include "engine/Engine.h"

namespace Lanholm {

void InappManager::init() {
    if (marketName_ != "google" || !handler_) return;
    engine::Engine::get().post([this] {
        if (handler_) handler_(R"({"eventType": "INAPP_MODULE_SETUP", "response": 0})");
    });
}

}
