#pragma once
#include <cstddef>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace game {

// A text file of numbered maps that may refer to each other. The first is the root. It is data, nothing in it
// is run.
//
//     return {
//     -- Table: {1}
//     {
//        ["type"]="snow",
//        ["gravity"]={2},
//     },
//     -- Table: {2}
//     {
//        ["x"]=0,
//        ["y"]=-10,
//     },
//     }
class TableText {
public:
    struct Reference {
        std::size_t number; // of a map, from 1
    };
    using Value = std::variant<float, std::string, Reference>;
    using Map = std::map<std::string, Value, std::less<>>; // entries without a key have their place from "1"

    explicit TableText(std::string_view text); // throws common::SyntaxError

    const Map& root() const { return maps_.front(); }
    const Map* mapIn(const Map& map, std::string_view key) const; // null without such a reference

private:
    std::vector<Map> maps_;
};

}
