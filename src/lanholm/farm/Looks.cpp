/*
 * Reads the two art files line by line into maps, which the lookups then search by decoration type
 * or by picture key. A lookup that finds nothing gives a fallback instead of failing, so the map
 * can still be drawn when an entry or a whole file is missing.
 */
#include "lanholm/farm/Looks.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"

namespace Lanholm {

namespace {

constexpr const char *LOOKS_FILE = "data/looks.txt", *GROUND_FILE = "art/farm/ground.txt";

// The braces fix the order: x is read first, then y.
engine::Point point(common::Words& words) { return {words.number(), words.number()}; }

std::string read(const char* name) {
    const auto text = engine::Engine::get().files().readShipped(name);
    if (!text) common::log(std::string("The farm view misses ") + name);
    return text.value_or("");
}

}

Looks Looks::shipped() { return {read(LOOKS_FILE), read(GROUND_FILE)}; }

Looks::Looks(std::string_view looks, std::string_view ground) {
    common::readLines(looks, LOOKS_FILE, [&](const common::TextLine& line) {
        common::Words words(line.text);
        if (!words.accept("deco")) return;
        // A second line for the same type replaces the picture but adds its lamps to those already
        // there.
        Deco& deco = decos_[words.next()];
        deco.picture = "farm/deco/" + words.next();
        while (words.accept("lamp")) deco.lamps.push_back({point(words), words.number()});
        words.expectEnd();
    });
    common::readLines(ground, GROUND_FILE, [&](const common::TextLine& line) {
        common::Words words(line.text);
        engine::Point& corner = ground_[words.next()];
        corner = point(words);
    });
}

const Looks::Deco& Looks::deco(const common::Id& typeId) const {
    const auto found = decos_.find(typeId);
    return found == decos_.end() ? unknown_ : found->second;
}

// Without an entry the anchor is a default point, which the caller cannot tell from a listed one.
engine::Point Looks::ground(const std::string& picture) const {
    const auto found = ground_.find(picture);
    return found == ground_.end() ? engine::Point{} : found->second;
}

}
