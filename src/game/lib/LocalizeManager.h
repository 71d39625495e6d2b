#pragma once
#include "game/lib/Module.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace game {

// Localised strings by key, in the language of the run (assets/text/LANGUAGE/).
class LocalizeManager : public Module {
public:
    using Module::Module;

    // {1}, {2} ... are replaced by the arguments. A missing key gives an empty string.
    template <class... Arguments>
    std::string getString(std::string_view key, const Arguments&... arguments) const {
        return filled(key, {textOf(arguments)...});
    }
    // Translates a server error; unknown ones are returned unchanged.
    std::string getErrorString(std::string_view error) const;
    // A time in its two largest units: "01時間05分".
    std::string getTimeFormatBySec(int seconds) const;
    // A time in all its units but those that are 0: "1時間5秒".
    std::string getTimeString(int seconds) const;

private:
    using Table = std::unordered_map<std::string, std::string>;
    struct Tables {
        Table texts, errors;
    };

    const Tables& current() const;
    static std::string textOf(std::string_view text) { return std::string(text); }
    static std::string textOf(int64_t number) { return std::to_string(number); }
    std::string filled(std::string_view key, const std::vector<std::string>& arguments) const;

    mutable std::unordered_map<std::string, Tables> tables_; // by language, read when first needed
};

}
