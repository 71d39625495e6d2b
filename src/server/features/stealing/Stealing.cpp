// Pets that eat on other farms: reporting, allowing, kicking and returning them.
#include "server/core/Feature.h"

namespace server {

extern const Feature STEALING{};

}
