#pragma once
#include "common/records/types/Rows.h"
#include "server/core/Call.h"

namespace server {

// Gives the player reward rows of any kind and adds the changes to the answer: items, decorations into the
// inventory, pets as lambs into the stock with one free renaming. Never refuses for lack of room.
void grant(Call& call, const std::vector<common::PriceRow>& rewards);

}
