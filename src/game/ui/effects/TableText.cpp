/*
 * Reads a text of the form "return { {...}, {...}, }" into a list of flat maps. Maps don't nest: a
 * value such as {2} refers to another map by its place in the list, and mapIn follows it.
 */
#include "game/ui/effects/TableText.h"

#include "common/TextReader.h"

#include <sstream>

namespace game {

using common::Words;

namespace {

std::string withoutComments(std::string_view text) {
    std::istringstream in{std::string(text)};
    std::string line, rest;
    // Only whole lines are dropped; "--" behind a value stays in the text.
    while (std::getline(in, line))
        if (!common::trimmed(line).starts_with("--")) (rest += line) += ' ';
    return rest;
}

void expect(Words& in, const char* word) {
    if (!in.accept(word)) throw common::SyntaxError(common::inQuotes(word) + " is missing");
}

TableText::Value readValue(Words& in) {
    // Asked first, so that a quoted brace is taken as text.
    if (const auto* word = in.peek(); word && word->quoted) return in.next();
    if (!in.accept("{")) return in.number();
    // A negative number becomes a huge one here, which mapIn turns down.
    const int number = in.integer();
    expect(in, "}");
    return TableText::Reference{static_cast<std::size_t>(number)};
}

TableText::Map readMap(Words& in) {
    TableText::Map map;
    int place = 0;
    expect(in, "{");
    while (!in.accept("}")) {
        std::string key;
        if (in.accept("[")) {
            key = in.next();
            expect(in, "]");
            expect(in, "=");
        } else {
            // Values without a key are counted apart from the others: {"a", ["x"] = 2, "b",} has
            // the keys 1, x and 2.
            key = std::to_string(++place);
        }
        // Of two equal keys the later wins.
        map.insert_or_assign(std::move(key), readValue(in));
        // The comma is needed after the last value too.
        expect(in, ",");
    }
    return map;
}

}

TableText::TableText(std::string_view text) {
    Words in(withoutComments(text), "{}[]=,");
    expect(in, "return");
    expect(in, "{");
    while (!in.accept("}")) {
        maps_.push_back(readMap(in));
        expect(in, ",");
    }
    in.expectEnd();
    if (maps_.empty()) throw common::SyntaxError("there is no map");
}

const TableText::Map* TableText::mapIn(const Map& map, std::string_view key) const {
    const auto found = map.find(key);
    const auto* to = found == map.end() ? nullptr : std::get_if<Reference>(&found->second);
    // References count from 1, so {2} is maps_[1]. Zero or a number beyond the list gives null.
    return to && to->number >= 1 && to->number <= maps_.size() ? &maps_[to->number - 1] : nullptr;
}

}
