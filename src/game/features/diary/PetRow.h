#pragma once
#include "common/records/Pet.h"

namespace game {

class Game;
class Layout;

// Writes a pet's picture, stars and particulars into a row of the diary.
void fillPetRow(Game& game, Layout& row, const common::PetRecord& pet);

}
