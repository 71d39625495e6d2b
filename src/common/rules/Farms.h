#pragma once
#include "common/Placement.h"
#include "common/StaticData.h"
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Pet.h"
#include "common/records/types/Deco.h"

namespace common {

// The duration of the field's state in seconds; empty for a state that waits for the player.
std::optional<int> stateDuration(const FieldRecord& field, const StaticData& data);

// The state that follows once this one is over by its clock; empty until then. A beginner's ripe crop never
// withers. Game and server round time differently, so the game waits a second longer, and the server counts a
// state as over some seconds `early`, unless something is lost by that.
std::optional<FieldState> nextStage(const FieldRecord& field, int ownerLevel, const StaticData& data,
                                    int early = -1);

bool isEatenBy(const FieldRecord& field, const PetRecord& pet);

// The pet capacity that a decoration adds.
int getHappyPoint(const DecoRecord& deco, const StaticData& data);

// The field positions that a wolf statue guards against thieves, relative to the statue.
std::vector<Tile> guardedPlaces(const DecoType& type, bool rotated);
bool isGuarding(const DecoRecord& deco, const DecoType& type, const FieldRecord& field);

constexpr bool isRotated(int direction) { return direction != 0; }

// Advances the record's elapsed-time counters.
void passTime(FieldRecord& field, int seconds);
void passTime(DecoRecord& deco, int seconds);

Footprint footprintOf(const FieldRecord& field);
Footprint footprintOf(const DecoRecord& deco, const DecoType& type);
Layer layerOf(const DecoType& type);

}
