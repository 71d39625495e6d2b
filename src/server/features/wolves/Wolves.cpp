// Wolves: their attacks, helpers and outcome.
#include "server/core/Feature.h"

namespace server {

extern const Feature WOLVES{};

}
