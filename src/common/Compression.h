#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// Compresses to gzip, deterministically.
std::string compress(std::string_view bytes);
// Decompresses gzip or zlib. Empty when the data is corrupt, truncated or exceeds the limit.
std::optional<std::string> decompress(std::string_view packed, std::size_t limit = 256 << 20);

}
