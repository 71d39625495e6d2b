/*
 * Starts the modules around pets in one call: the list and the selection handler first, then the
 * popups, the two for quality-ups last.
 */
#include "game/pets/ChangeLambPopupMediator.h"
#include "game/pets/CurrentPetListMediator.h"
#include "game/pets/PetSelectHandler.h"
#include "game/pets/PetStateInfoPopupMediator.h"
#include "game/pets/QualityCutScenes.h"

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
