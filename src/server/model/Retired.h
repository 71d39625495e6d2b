#pragma once
#include "server/core/Call.h"

namespace server {

// Rids the player of kinds that have left the content, which the game could neither show nor sell.
// Decorations are paid out, and a house that the sheep need is replaced. Sheep change to the first breed.
// Items are dropped. (Crops go in settleField.)
void replaceRetiredKinds(Call& call);

// An empty list is a file that couldn't be read, and retires nothing.
template <class Row> bool isRetired(const common::Table<Row>& kinds, const Id& id) {
    return kinds.size() > 0 && !kinds.find(id);
}

}
