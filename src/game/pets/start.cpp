#include "game/pets/CurrentPetListMediator.h"

namespace game {

void startPets(Game& game) { game.start<CurrentPetListMediator>(); }

}
