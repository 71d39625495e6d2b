#include "game/features/pets/ChangeLambPopupMediator.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/features/pets/QualityCutScenes.h"

namespace game {

void startPets(Game& game) {
    game.start<CurrentPetListMediator>();     // sheep on the map: growth, mood, name, wish
    game.start<PetSelectHandler>();           // a tap on a sheep: grants its wish, or opens its card
    game.start<PetStateInfoPopupMediator>();  // the card of a sheep: feeding, wishes, sending visitors home
    game.start<ChangeLambPopupMediator>();    // a lamb grows up
    game.start<QualityUpLambPopupMediator>(); // a new star
    game.start<QualityFullUpLambPopupMediator>(); // the last star
}

}
