#include "common/rules/Prices.h"
#include <cmath>

namespace common {

int getRequireMagicNum(int seconds) {
    return seconds > 0 ? static_cast<int>(std::sqrt(seconds / 72.0 + 8) - 1) : 0;
}

}
