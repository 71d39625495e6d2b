#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <sys/types.h>

namespace common {

// The content of a file; nothing when it is missing, a folder or unreadable.
std::optional<std::string> readFile(const std::filesystem::path& file);

// Writes a file anew. Whatever happens meanwhile, also a power failure, it has its old content or this one.
std::error_code replaceFile(const std::filesystem::path& file, std::string_view content, mode_t mode = 0644);

}
