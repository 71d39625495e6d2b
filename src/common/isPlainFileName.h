#pragma once
#include <string_view>

namespace common {

// Whether a name from outside, put after a folder, names a file of that very folder.
inline bool isPlainFileName(std::string_view name) {
    return !name.empty() && name.front() != '.' && name.find_first_of("/\\") == name.npos;
}

}
