#pragma once
#include <cstdint>
#include <string>

namespace game {

// Formats a number with thousands separators: 1,234,567.
std::string insertComma(int64_t number);

}
