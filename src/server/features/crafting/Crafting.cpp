// Recipes and craft slots.
#include "server/core/Feature.h"

namespace server {

extern const Feature CRAFTING{};

}
