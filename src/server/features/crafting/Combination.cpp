// Turning a pet into another breed.
#include "server/core/Feature.h"

namespace server {

extern const Feature COMBINATION{};

}
