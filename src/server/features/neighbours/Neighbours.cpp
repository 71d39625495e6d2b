// What the simulated players do.
#include "server/core/Feature.h"

namespace server {

extern const Feature NEIGHBOURS{};

}
