#pragma once
#include <cstdint>
#include <string>

namespace game {

// A cache-busting suffix for patch URLs; it changes every three minutes.
std::string patchStamp(int64_t seconds);

}
