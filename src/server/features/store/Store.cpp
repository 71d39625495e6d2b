// Candy purchases, gold for candies, and coupons.
#include "server/core/Feature.h"

namespace server {

extern const Feature STORE{};

}
