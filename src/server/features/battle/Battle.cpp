// The charm battle: teams, training and rankings.
#include "server/core/Feature.h"

namespace server {

extern const Feature BATTLE{};

}
