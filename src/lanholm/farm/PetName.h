#pragma once
#include "common/Token.h"
#include "engine/Node.h"

namespace Lanholm {

// Whatever takes the place of the name over a pet, such as a progress bar, holds this as long as it is there.
// For any other object it is empty.
[[nodiscard]] common::Token hidePetName(engine::Node& pet);

}
