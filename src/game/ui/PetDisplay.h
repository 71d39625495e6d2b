#pragma once
#include "common/records/Pet.h"
#include "engine/Geometry.h"

namespace game {

class Game;

// The outline of a pet's name: the rarer its breed, the prouder the colour.
engine::Color getRarenessColor(int rareness);

// How a pet is doing, in a word.
std::string getPetStateText(Game& game, common::PetState state, bool wantsFood);

}
