#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Lanholm {

// Spawns a process with these arguments, never through a shell, without waiting for it.
using Launch = std::function<void(const std::vector<std::string>& words)>;

void launch(const std::vector<std::string>& words);

}
