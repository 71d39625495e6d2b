// Rewards for video ads.
#include "server/core/Feature.h"

namespace server {

extern const Feature ADS{};

}
