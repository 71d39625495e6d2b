// The link to a social network, and rewards for invitations.
#include "server/core/Feature.h"

namespace server {

extern const Feature SOCIAL{};

}
