#include "lanholm/farm/Looks.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"

#include <sstream>

namespace Lanholm {

namespace {

// Calls f with a stream of the words of each line that says something.
template <class F> void eachLine(std::string_view text, F f) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        if (std::string first; words >> first) f(first, words);
    }
}

std::string read(const char* name) {
    const auto text = engine::Engine::get().files().readShipped(name);
    if (!text) common::log(std::string("The farm view misses ") + name);
    return text.value_or("");
}

}

Looks Looks::shipped() { return {read("data/looks.txt"), read("art/farm/ground.txt")}; }

Looks::Looks(std::string_view looks, std::string_view ground) {
    eachLine(looks, [&](const std::string& kind, std::istream& words) {
        if (kind != "deco") return;
        std::string typeId, name;
        words >> typeId >> name;
        Deco& deco = decos_[typeId];
        deco.picture = "farm/deco/" + name;
        engine::Point at;
        for (std::string word; words >> word >> at.x >> at.y;) {
            if (word == "ride") deco.seat = at;
            if (float size = 0; word == "lamp" && words >> size) deco.lamps.push_back({at, size});
        }
    });
    eachLine(ground, [&](const std::string& picture, std::istream& words) {
        engine::Point& corner = ground_[picture];
        words >> corner.x >> corner.y;
    });
}

const Looks::Deco& Looks::deco(const common::Id& typeId) const {
    const auto found = decos_.find(typeId);
    return found == decos_.end() ? unknown_ : found->second;
}

engine::Point Looks::ground(const std::string& picture) const {
    const auto found = ground_.find(picture);
    return found == ground_.end() ? engine::Point{} : found->second;
}

}
