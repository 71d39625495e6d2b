/*
 * Looks up texts and error messages by key and puts times into words. The tables of a language are
 * read from the assets on the first lookup and kept in tables_ for the later ones. Texts pass
 * through filled(), which inserts the arguments, and the time methods build on it for their units.
 */
#include "game/lib/LocalizeManager.h"

#include "common/Constants.h"
#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"

namespace game {

namespace {

std::string_view unquoted(std::string_view text) {
    // The length check leaves a lone quote mark as it is: it is both front and back, and size() -
    // 2 would wrap around.
    const bool quoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
    return quoted ? text.substr(1, text.size() - 2) : text;
}

// KEY = text, a line each; lines that begin with "#" are comments.
std::unordered_map<std::string, std::string> readTable(const std::string& file) {
    std::unordered_map<std::string, std::string> texts;
    const auto content = engine::Engine::get().files().readShipped(file);
    if (!content) common::log("no texts in " + file);
    common::readLines(content.value_or(""), file, [&](const common::TextLine& line) {
        // The first " = " divides the line, so the text may contain another one but the key can't.
        const size_t middle = line.text.find(" = ");
        if (middle == line.text.npos) throw common::SyntaxError("no \" = \" between key and text");
        // Quotes come off after trimming, so they can protect spaces at the ends of a text. If a
        // key occurs twice, emplace keeps the first text.
        texts.emplace(common::trimmed(line.text.substr(0, middle)),
                      common::unescaped(unquoted(common::trimmed(line.text.substr(middle + 3)))));
    });
    return texts;
}

std::unordered_map<std::string, std::string> readTables(const std::string& folder) {
    std::unordered_map<std::string, std::string> texts;
    // merge doesn't overwrite, so a key found in two files keeps the text of the file listed
    // first.
    for (const std::string& file : engine::Engine::get().files().listShipped(folder))
        texts.merge(readTable(file));
    return texts;
}

}

// A language without tables of its own gets the Korean texts and the formally worded errors.
const LocalizeManager::Tables& LocalizeManager::current() const {
    using namespace common::LANGUAGE_TYPE;
    const std::string& language = use<Config>().currentLanguage;
    // The entry is created along with the check, so a language's files are read once, even if they
    // turn out to be empty.
    const auto [tables, isNew] = tables_.try_emplace(language);
    if (isNew && (language == KOREAN || language == JAPANESE))
        tables->second = {readTables("text/" + language), readTable("text/errors_" + language + ".txt")};
    else if (isNew)
        tables->second = {readTables("text/ko"), readTable("text/errors.txt")};
    return tables->second;
}

std::string LocalizeManager::getTimeString(int seconds) const {
    const auto part = [this](int number, const char* unit) {
        return number > 0 ? std::to_string(number) + getString(unit) : "";
    };
    // 3605 seconds give 1 hour, 60 % 60 = 0 minutes, which are left out, and 5 seconds. For 0 or
    // less the result is empty.
    return part(seconds / 3600, "HOUR_TXT") + part(seconds / 60 % 60, "MINUTE_TXT") +
           part(seconds % 60, "SECOND_TXT");
}

std::string LocalizeManager::filled(std::string_view key, const std::vector<std::string>& arguments) const {
    const auto found = current().texts.find(std::string(key));
    if (found == current().texts.end()) {
        common::log("no text " + std::string(key));
        return {};
    }
    std::string text = found->second;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string place = "{" + std::to_string(i + 1) + "}";
        // The search goes on behind the inserted text. Otherwise an argument that contains its own
        // placeholder would be replaced forever.
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += arguments[i].size())
            text.replace(at, place.size(), arguments[i]);
    }
    return text;
}

std::string LocalizeManager::getErrorString(std::string_view error) const {
    const auto found = current().errors.find(std::string(error));
    return found == current().errors.end() ? std::string(error) : found->second;
}

std::string LocalizeManager::getTimeFormatBySec(int seconds) const {
    // Negative times count as 0. 3900 seconds are 65 minutes, so 1 hour and 0 days, and the text
    // shows 01 hours and 65 % 60 = 05 minutes.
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
