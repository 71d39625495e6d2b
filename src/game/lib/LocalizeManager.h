#pragma once
#include "game/lib/Module.h"

#include <string>
#include <string_view>
#include <unordered_map>

namespace game {

// The texts that the game's code shows, by key, in the language of the run (assets/text/LANGUAGE/).
class LocalizeManager : public Module {
public:
    explicit LocalizeManager(Game& game);

    // {1}, {2} ... take the arguments in their order. A missing key gives no text.
    template <class... Arguments>
    std::string getString(std::string_view key, const Arguments&... arguments) const {
        return filled(key, {textOf(arguments)...});
    }
    // What the player reads for a server's words; unknown ones as they are.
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
