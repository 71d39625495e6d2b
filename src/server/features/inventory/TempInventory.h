#pragma once
#include "server/core/Call.h"

// The temporary inventory: decorations that found no slot wait there for a week, and are then sold.
namespace server {

// Puts decorations into the temporary inventory. The week begins anew for all that waits there.
void setAside(Call& call, const Id& decoTypeId, int num);

// Takes decorations out again. Refuses with NOT_ENOUGH_ITEM when fewer are there.
void takeSetAside(Call& call, const Id& decoTypeId, int num);

}
