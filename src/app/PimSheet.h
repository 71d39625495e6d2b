#pragma once
#include "engine/Node.h"

#include <string>

namespace app {

// Frames of animations side by side, for whoever draws them: all of a single one, a few each of many.
void showPimSheet(engine::Node& root, const std::vector<std::string>& animations,
                  const std::vector<std::string>& skins);

}
