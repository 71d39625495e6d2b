#include "game/features/pets/ChangeLambPopupMediator.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/features/pets/QualityCutScenes.h"

namespace game {

void startPets(Game& game) {
    game.start<CurrentPetListMediator>();
    game.start<PetSelectHandler>();
    game.start<PetStateInfoPopupMediator>();
    game.start<ChangeLambPopupMediator>();
    game.start<QualityUpLambPopupMediator>();
    game.start<QualityFullUpLambPopupMediator>();
}

}
