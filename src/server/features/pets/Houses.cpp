// Pets that live in buildings.
#include "server/core/Feature.h"

namespace server {

extern const Feature PET_HOUSES{};

}
