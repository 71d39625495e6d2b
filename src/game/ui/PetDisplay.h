#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Pet.h"
#include "engine/Node.h"

namespace game {

class Game;
class Layout;

// The outline of a pet's name: the rarer its breed, the prouder the colour.
engine::Color getRarenessColor(int rareness);

// Of the layout's five gauges, `gauges` + 1 to 5, shows the one for the breed, filled to the pet's quality.
void showStarGauge(Layout& layout, const std::string& gauges, const common::PetRecord& pet,
                   const common::PetType* type);
// A pet's row of stars, one for each step of its breed's rareness, around the origin.
engine::NodePtr makeStarGauge(Game& game, const common::PetRecord& pet);

// How a pet is doing, in a word.
std::string getPetStateText(Game& game, common::PetState state, bool wantsFood);

}
