#pragma once
#include "server/core/Call.h"

// The temporary inventory: decorations that found no slot wait there for a week, and are then sold.
namespace server {

// Puts decorations there. The week begins anew for all that waits.
void setAside(Call& call, const Id& decoTypeId, int num);

// Refuses with NOT_ENOUGH_ITEM.
void takeSetAside(Call& call, const Id& decoTypeId, int num);

}
