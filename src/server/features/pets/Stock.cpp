// Renaming pets, the stock, and selling from it.
#include "server/core/Feature.h"

namespace server {

extern const Feature PET_STOCK{};

}
