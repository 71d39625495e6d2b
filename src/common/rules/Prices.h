#pragma once

namespace common {

// The candy price for skipping this many seconds.
int getRequireMagicNum(int seconds);

}
