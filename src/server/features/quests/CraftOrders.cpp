// Craft orders.
#include "server/core/Feature.h"

namespace server {

extern const Feature CRAFT_ORDERS{};

}
