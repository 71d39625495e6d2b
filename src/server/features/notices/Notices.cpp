// Notices and the daily gift.
#include "server/core/Feature.h"

namespace server {

extern const Feature NOTICES{};

}
