#include "game/lib/GameJSON.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/ErrorHook.h"

#include <nlohmann/json.hpp>

namespace game {

std::optional<std::string> GameJSON::read(const std::string& name) const {
    const engine::Files& files = engine::Engine::get().files();
    auto text = files.read(name);
    if (!text || nlohmann::json::accept(*text)) return text;
    files.write(name + ".damaged", *text);
    files.remove(name);
    use<ErrorHook>().report("a damaged file of " + std::to_string(text->size()) + " bytes: " + name);
    return std::nullopt;
}

void GameJSON::write(const std::string& name, const std::string& text) const {
    engine::Engine::get().files().write(name, text);
}

}
