#pragma once
#include <cstddef>
#include <functional>
#include <string>

namespace engine {
class Files;
}

namespace Lanholm {

// Unpacks a zip file into a folder of the writable one, all of it or nothing: not when it is damaged, too
// big, or names a file elsewhere. What it holds replaces folders and files of the same name.
bool unzip(const engine::Files& files, std::string pack, const std::string& folder,
           const std::function<void(std::size_t total, std::size_t done)>& progress);

}
