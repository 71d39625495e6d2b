// Requests between players.
#include "server/core/Feature.h"

namespace server {

extern const Feature REQUESTS{};

}
