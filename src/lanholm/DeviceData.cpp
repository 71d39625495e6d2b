/*
 * Answers the game's questions about its phone from values fixed at the start, and passes its
 * screen lock wish on to SDL.
 */
#include "lanholm/DeviceData.h"

#include "common/Cipher.h"
#include "engine/Files.h"

#include <SDL.h>
#include <nlohmann/json.hpp>

namespace Lanholm {

namespace {
constexpr const char* UUID_FILE = "device.id";
}

DeviceData::DeviceData(const engine::Files& files, std::string platform, std::string marketName)
    : platform_(std::move(platform))
    , marketName_(std::move(marketName))
    , uuid_(files.read(UUID_FILE).value_or("")) {
    // A missing and an empty file both lead to a new id, which is stored so that later starts
    // report the same one.
    if (!uuid_.empty()) return;
    uuid_ = common::randomToken();
    files.write(UUID_FILE, uuid_);
}

std::string DeviceData::getMeta(std::string_view key) const {
    if (key == "platform") return platform_;
    if (key == "marketName") return marketName_;
    if (key == "uuid") return uuid_;
    if (key == "modelName") return "PC";
    if (key == "isJailbreak") return "false";
    return "";
}

void DeviceData::sendEvent(std::string_view json) const {
    // Parsing without exceptions turns malformed text into a discarded value, which then fails the
    // object test.
    const nlohmann::json event = nlohmann::json::parse(json, nullptr, false);
    if (!event.is_object() || event.value("type", "") != "screenLockDisabled") return;
    // Without an "option" the screen saver is enabled again.
    if (event.value("option", false))
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

}
