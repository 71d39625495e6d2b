// Buying items and pets.
#include "server/core/Feature.h"

namespace server {

extern const Feature SHOP{};

}
