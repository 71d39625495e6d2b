#pragma once

namespace common {

// Candies for ending so many seconds of waiting at once.
int getRequireMagicNum(int seconds);

}
