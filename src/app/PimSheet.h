#pragma once
#include "engine/Node.h"

#include <string>

namespace app {

// Previews animation frames side by side: up to 48 of a single animation, or a few each of many.
void showPimSheet(engine::Node& root, const std::vector<std::string>& animations,
                  const std::vector<std::string>& skins);

}
