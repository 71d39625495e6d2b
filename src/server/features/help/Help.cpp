// Helping with the crops and pets of friends.
#include "server/core/Feature.h"

namespace server {

extern const Feature HELP{};

}
