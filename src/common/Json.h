#pragma once
#include <nlohmann/json_fwd.hpp>

#include <string_view>

namespace common {

// Parses untrusted text. The result is "discarded" when it is no JSON, or nested deeper than 64 levels, long
// before copying or writing it would overflow the stack.
nlohmann::json parseJson(std::string_view text);

}
