#include "game/lib/LocalizeManager.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"

namespace game {

namespace {

std::string_view trimmed(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \t\r");
    if (begin == text.npos) return {};
    return text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1);
}

std::string unescaped(std::string_view text) {
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\\' && i + 1 < text.size())
            result += text[++i] == 'n' ? '\n' : text[i];
        else
            result += text[i];
    }
    return result;
}

// KEY = text, a line each; lines that begin with "#" are comments.
std::unordered_map<std::string, std::string> readTable(const std::string& file) {
    std::unordered_map<std::string, std::string> texts;
    const auto content = engine::Engine::get().files().readShipped(file);
    if (!content) common::log("no texts in " + file);
    std::string_view rest = content ? std::string_view(*content) : std::string_view();
    for (int number = 1; !rest.empty(); ++number) {
        const size_t end = std::min(rest.find('\n'), rest.size());
        const std::string_view line = trimmed(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (line.empty() || line.front() == '#') continue;
        const size_t middle = line.find(" = ");
        if (middle == line.npos)
            common::log(file + ":" + std::to_string(number) + ": no \" = \" between key and text");
        else
            texts.emplace(trimmed(line.substr(0, middle)), unescaped(trimmed(line.substr(middle + 3))));
    }
    return texts;
}

std::unordered_map<std::string, std::string> readTables(const std::string& folder) {
    std::unordered_map<std::string, std::string> texts;
    for (const std::string& file : engine::Engine::get().files().listShipped(folder))
        texts.merge(readTable(file));
    return texts;
}

}

LocalizeManager::LocalizeManager(Game& game)
    : Module(game)
    , texts_(readTables("text/" + use<Config>().currentLanguage))
    , errors_(readTable("text/errors_" + use<Config>().currentLanguage + ".txt")) {}

std::string LocalizeManager::filled(std::string_view key, const std::vector<std::string>& arguments) const {
    const auto found = texts_.find(std::string(key));
    if (found == texts_.end()) return {};
    std::string text = found->second;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string place = "{" + std::to_string(i + 1) + "}";
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += arguments[i].size())
            text.replace(at, place.size(), arguments[i]);
    }
    return text;
}

std::string LocalizeManager::getErrorString(std::string_view error) const {
    const auto found = errors_.find(std::string(error));
    return found == errors_.end() ? std::string(error) : found->second;
}

std::string LocalizeManager::getTimeFormatBySec(int seconds) const {
    const int minutes = std::max(seconds, 0) / 60, hours = minutes / 60, days = hours / 24;
    const auto text = [this](int large, const char* largeUnit, int small, const char* smallUnit) {
        const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
        return twoDigits(large) + getString(largeUnit) + twoDigits(small) + getString(smallUnit);
    };
    if (days > 0) return text(days, "TXT_DAY", hours % 24, "TXT_HOUR");
    if (hours > 0) return text(hours, "TXT_HOUR", minutes % 60, "TXT_MINUTE");
    return text(minutes, "TXT_MINUTE", std::max(seconds, 0) % 60, "TXT_SECOND");
}

}
