#pragma once
#include <cstdint>
#include <string>

namespace game {

// A number as the player reads it: 1,234,567.
std::string insertComma(int64_t number);

}
