#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// Packs as gzip, the same bytes for the same text.
std::string compress(std::string_view bytes);
// Unpacks gzip or zlib. Nothing when it is damaged, cut off or grows beyond the limit.
std::optional<std::string> decompress(std::string_view packed, std::size_t limit = 256 << 20);

}
