#pragma once
#include <cstddef>
#include <functional>
#include <string>

namespace engine {
class Files;
}

namespace Lanholm {

// Extracts a zip file into a subfolder of the writable one, all or nothing: it fails when the file is
// corrupt, too big, or has a path that escapes. Existing folders and files of the same name are replaced.
bool unzip(const engine::Files& files, std::string pack, const std::string& folder,
           const std::function<void(std::size_t total, std::size_t done)>& progress);

}
