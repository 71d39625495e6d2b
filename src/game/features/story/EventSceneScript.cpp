/*
 * Turns a scene's text file into a list of commands and reads the comma-separated arguments of one
 * command as text or numbers. A path has to pass nameOf before its file is read, and a missing
 * file or a syntax error gives nothing instead of half a script. An argument that is absent or
 * unreadable raises no error: it becomes empty text, nothing, or the default that the caller
 * names. The commands of a loaded script can also be scanned to get pictures ready before they are
 * shown.
 */
#include "game/features/story/EventSceneScript.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"

namespace game {

namespace {

constexpr std::string_view FOLDER = "eventScene/", SEPARATOR = "::";
constexpr float LARGEST_NUMBER = 1e6f;

std::string fileOf(std::string_view path) { return std::string(path) + ".scene"; }

// Quotes keep an empty or blank text from being stripped by an editor.
std::string unquoted(std::string_view text) {
    if (text == R"("")") return "";
    return std::string(text == R"(" ")" ? " " : text);
}

void readLine(const common::TextLine& line, std::vector<SceneCommand>& commands) {
    const std::string_view text = line.text;
    if (line.indented) {
        const std::size_t blank = text.find(' ');
        // An indented line belongs to the command before it, so it can't come first. The first
        // blank ends the language: "en Good day" gives "en" and "Good day".
        if (commands.empty() || blank == text.npos) throw common::SyntaxError("no translation of a TEXT");
        // If a language comes twice under one command, emplace keeps the first line.
        commands.back().localize_table.emplace(text.substr(0, blank), unquoted(text.substr(blank + 1)));
        return;
    }
    // Only the first "::" separates, so "TEXT::a::b" has the argument "a::b".
    const std::size_t end = text.find(SEPARATOR);
    if (end == text.npos) throw common::SyntaxError("no \"::\" after the command");
    commands.push_back({std::string(text.substr(0, end)), unquoted(text.substr(end + SEPARATOR.size()))});
}

}

const std::string& SceneCommand::textIn(std::string_view language) const {
    const auto found = localize_table.find(language);
    return found == localize_table.end() ? argument : found->second;
}

SceneArguments::SceneArguments(std::string_view text) {
    // "1,,a" gives the runs "1" and "a": after an empty argument the later ones move down by one
    // index.
    while (!text.empty()) {
        const std::string_view run = text.substr(0, text.find(','));
        if (!run.empty()) runs_.emplace_back(run);
        // The last run has no comma behind it, so size + 1 would reach past the end; the minimum
        // prevents that.
        text.remove_prefix(std::min(run.size() + 1, text.size()));
    }
}

std::string SceneArguments::word(std::size_t index) const { return index < runs_.size() ? runs_[index] : ""; }

std::string SceneArguments::path(std::size_t index) const {
    return std::string(common::trimmed(word(index)));
}

std::optional<float> SceneArguments::number(std::size_t index) const {
    const auto value = common::parseNumber(path(index));
    // NaN fails this comparison too. The limit also keeps the conversion to int in whole() within
    // range.
    return value && std::abs(*value) < LARGEST_NUMBER ? value : std::nullopt;
}

int SceneArguments::whole(std::size_t index, int otherwise) const {
    // The fraction is cut off, not rounded: "2.9" gives 2 and "-2.9" gives -2.
    return static_cast<int>(number(index, static_cast<float>(otherwise)));
}

std::vector<engine::PicturePtr> preparePictures(std::span<const SceneCommand> commands) {
    std::vector<engine::PicturePtr> prepared;
    for (const SceneCommand& command : commands) {
        if (command.word == "TEXT") break;
        if (command.word == "BG_IMAGEADD")
            prepared.push_back(engine::pictures().prepare(SceneArguments(command.argument).path(1)));
    }
    return prepared;
}

std::optional<std::string> EventSceneScript::nameOf(std::string_view path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is taken as the name.
    const std::string name(path.substr(path.rfind('/') + 1));
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    if (name.empty() || !std::ranges::all_of(name, isPlain)) return {};
    // The path is built anew from the name and compared: "eventScene/a/b" gives the name "b", but
    // "eventScene/b/b" is another path, so it is refused.
    if (path != std::string(FOLDER) + name + "/" + name) return {};
    return name;
}

bool EventSceneScript::exists(std::string_view path) {
    return nameOf(path) && engine::Engine::get().files().find(fileOf(path));
}

std::optional<EventSceneScript> EventSceneScript::load(std::string_view path) {
    const std::string file = fileOf(path);
    const auto text = nameOf(path) ? engine::Engine::get().files().readShipped(file) : std::nullopt;
    if (!text) {
        common::log("no scene " + file);
        return {};
    }
    EventSceneScript script;
    if (!common::readLines(*text, file,
                           [&](const common::TextLine& line) { readLine(line, script.commands); }))
        return {};
    return script;
}

void EventSceneScript::prepare(std::string_view path) {
    // Asking exists first keeps a scene that isn't there yet out of the log, where load would
    // report it.
    const auto script = exists(path) ? load(path) : std::nullopt;
    if (script) preparePictures(script->commands);
}

}
