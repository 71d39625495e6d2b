#pragma once
#include "game/lib/Module.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace game {

// Localised strings by key, in the language of the run (assets/text/LANGUAGE/).
class LocalizeManager : public Module {
public:
    explicit LocalizeManager(Game& game);

    // {1}, {2} ... are replaced by the arguments. A missing key gives an empty string.
    template <class... Arguments>
    std::string getString(std::string_view key, const Arguments&... arguments) const {
        return filled(key, {textOf(arguments)...});
    }
    // Translates a server error; unknown ones are returned unchanged.
    std::string getErrorString(std::string_view error) const;
    // A time in its two largest units: "01時間05分".
    std::string getTimeFormatBySec(int seconds) const;

private:
    static std::string textOf(std::string_view text) { return std::string(text); }
    static std::string textOf(int64_t number) { return std::to_string(number); }
    std::string filled(std::string_view key, const std::vector<std::string>& arguments) const;

    std::unordered_map<std::string, std::string> texts_, errors_;
};

}
