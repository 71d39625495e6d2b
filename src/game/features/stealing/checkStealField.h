#pragma once
#include "common/records/Field.h"

namespace game {

class Game;

// Whether a wolf statue of the farm on screen keeps thieves from this field.
bool checkStealField(Game& game, const common::FieldRecord& field);

}
