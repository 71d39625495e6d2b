#pragma once
#include "server/core/Call.h"

namespace server {

// Whether the trade ship that waits for the player now has this breed on board.
bool isOnTradeOffer(Call& call, const Id& petTypeId);

}
