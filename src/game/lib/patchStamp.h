#pragma once
#include <cstdint>
#include <string>

namespace game {

// Goes behind the address of a patched file, so that nobody on the way answers with an old copy: another
// every three minutes.
std::string patchStamp(int64_t seconds);

}
