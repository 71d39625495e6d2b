#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Lanholm {

// Starts another program with these words, never through a shell, and doesn't wait for it.
using Launch = std::function<void(const std::vector<std::string>& words)>;

void launch(const std::vector<std::string>& words);

}
