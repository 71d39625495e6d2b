#pragma once
#include "common/Placement.h"
#include "common/StaticData.h"

namespace common {

// Seconds that a field stays as it is; nothing for a state that waits for the player.
std::optional<int> stateDuration(const FieldRecord& field, const StaticData& data);

// How many pets a decoration makes room for.
int getHappyPoint(const DecoRecord& deco, const StaticData& data);

// A wolf statue keeps thieves from the fields around it: where they stand, seen from the statue.
std::vector<Tile> guardedPlaces(const DecoType& type, bool rotated);

// Moves on all that a record counts since some moment.
void passTime(FieldRecord& field, int seconds);
void passTime(DecoRecord& deco, int seconds);

Footprint footprintOf(const FieldRecord& field);
Footprint footprintOf(const DecoRecord& deco, const DecoType& type);
Layer layerOf(const DecoType& type);

}
