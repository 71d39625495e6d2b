#include "game/pets/CurrentPetListMediator.h"
#include "game/pets/PetSelectHandler.h"
#include "game/pets/PetStateInfoPopupMediator.h"

namespace game {

void startPets(Game& game) {
    game.start<CurrentPetListMediator>();
    game.start<PetSelectHandler>();
    game.start<PetStateInfoPopupMediator>();
}

}
