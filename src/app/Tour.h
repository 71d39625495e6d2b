#pragma once
#include <filesystem>
#include <vector>

namespace app {

// The scripts that a tour names in its lines "chapter FILE". Any other script has none.
std::vector<std::filesystem::path> chaptersOf(const std::filesystem::path& script);

}
