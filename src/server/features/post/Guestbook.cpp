// The guestbook and the steal log.
#include "server/core/Feature.h"

namespace server {

extern const Feature GUESTBOOK{};

}
