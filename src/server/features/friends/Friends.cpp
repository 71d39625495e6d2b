// Friend links, scores and the daily friend points.
#include "server/core/Feature.h"

namespace server {

extern const Feature FRIENDS{};

}
