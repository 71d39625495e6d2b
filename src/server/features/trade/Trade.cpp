// The trade center.
#include "server/core/Feature.h"

namespace server {

extern const Feature TRADE{};

}
