#pragma once
#include <filesystem>
#include <string_view>
#include <sys/types.h>

namespace common {

// Writes a file anew. Whatever happens meanwhile, also a power failure, it has its old content or this one.
std::error_code replaceFile(const std::filesystem::path& file, std::string_view content, mode_t mode = 0644);

}
