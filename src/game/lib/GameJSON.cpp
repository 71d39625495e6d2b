#include "game/lib/GameJSON.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Answer.h"
#include "game/lib/ErrorHook.h"

#include <nlohmann/json.hpp>

namespace game {

std::optional<std::string> GameJSON::read(const std::string& name) const {
    auto text = engine::Engine::get().files().read(name);
    if (!text || Answer::decode(*text)) return text;
    setAside(name);
    return std::nullopt;
}

void GameJSON::setAside(const std::string& name) const {
    if (engine::Engine::get().files().setAside(name)) use<ErrorHook>().report("a damaged file: " + name);
}

Answer GameJSON::loadStageTable(const std::string& path) const {
    const std::string text = engine::Engine::get().files().readShipped(path).value_or("");
    if (const auto answer = Answer::decode(text)) return *answer;
    try {
        [[maybe_unused]] const auto table = nlohmann::json::parse(text);
        common::log(path + ": no table");
    } catch (const nlohmann::json::parse_error& error) {
        common::log(path + ": " + error.what()); // names the line
    }
    return {};
}

void GameJSON::write(const std::string& name, const std::string& text) const {
    engine::Engine::get().files().write(name, text);
}

}
