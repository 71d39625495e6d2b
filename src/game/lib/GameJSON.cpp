/*
 * Reads and writes the JSON save files and loads tables from the assets. A read hands on only text
 * that decodes; a damaged file is set aside and counts as missing. A write parses the record's
 * text, lays it over a base table and serializes the result, which is how an update keeps members
 * that only the file has.
 */
#include "game/lib/GameJSON.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Answer.h"
#include "game/lib/ErrorHook.h"

#include <nlohmann/json.hpp>

namespace game {

namespace {

// A member a line, indented by its depth. A list is an object with the keys "1", "2" and so on.
std::string serializeTable(const nlohmann::json& value, size_t depth = 0) {
    if (!value.is_structured()) return value.dump();
    std::string members;
    int position = 0;
    for (const auto& member : value.items()) {
        if (position++ > 0) members += ",\n";
        // The position has been raised by now, so a list's keys start at 1: [5, 6] becomes "1" : 5
        // and "2" : 6.
        const nlohmann::json key = value.is_array() ? std::to_string(position) : member.key();
        members +=
            std::string(depth + 1, ' ') + key.dump() + " : " + serializeTable(member.value(), depth + 1);
    }
    return "{\n" + members + '\n' + std::string(depth, ' ') + '}';
}

}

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
    // Parsed again only to get the parser's message; text that parses here but didn't decode is
    // logged as no table.
    try {
        [[maybe_unused]] const auto table = nlohmann::json::parse(text);
        common::log(path + ": no table");
    } catch (const nlohmann::json::parse_error& error) {
        common::log(path + ": " + error.what()); // names the line
    }
    return {};
}

void GameJSON::write(const std::string& name, const std::string& text, const std::string& onto) const {
    auto table = nlohmann::json::parse(onto);
    // Members are replaced whole: an object inside the table is not merged with its new version.
    table.update(nlohmann::json::parse(text));
    engine::Engine::get().files().write(name, serializeTable(table));
}

}
