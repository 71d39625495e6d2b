/*
 * Checks the nesting in one pass without recursion before the parser builds a value; failure comes
 * back as a discarded value, not as an exception.
 */
#include "common/Json.h"

#include <nlohmann/json.hpp>

namespace common {
namespace {

constexpr int DEEPEST = 64;

bool isTooDeep(std::string_view text) {
    int depth = 0;
    bool inString = false, escaped = false;
    for (const char c : text) {
        if (inString) {
            // Brackets in strings don't count, and in "\"[" the escaped quote doesn't end the
            // string.
            inString = escaped || c != '"';
            escaped = !escaped && c == '\\';
        } else if (c == '[' || c == '{') {
            if (++depth > DEEPEST) return true;
        } else if (c == ']' || c == '}') {
            --depth;
        } else {
            inString = c == '"';
        }
    }
    return false;
}

}

nlohmann::json parseJson(std::string_view text) {
    if (isTooDeep(text)) return nlohmann::json::value_t::discarded;
    return nlohmann::json::parse(text, nullptr, false);
}

}
