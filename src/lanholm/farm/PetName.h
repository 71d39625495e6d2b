#pragma once
#include "common/Token.h"
#include "engine/Node.h"

namespace Lanholm {

// Hides the name over a pet as long as the token lives: for whatever takes its place, such as a progress bar.
// For any other object the token is empty.
[[nodiscard]] common::Token hidePetName(engine::Node& pet);

}
