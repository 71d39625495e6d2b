// The postbox and presents.
#include "server/core/Feature.h"

namespace server {

extern const Feature POSTBOX{};

}
