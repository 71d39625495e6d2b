#include "game/features/stealing/FriendFarmPopupMediator.h"
#include "game/features/stealing/FriendFarmPopupUIHandler.h"
#include "game/features/stealing/NpcThiefButtons.h"
#include "game/features/stealing/TheftTaps.h"
#include "game/features/stealing/VuverirozuvPopupMediator.h"

namespace game {

// A thief is a pet whose currentUserId is not its owner. It gets there by feedPet.php and stays, also
// after its meal, until its owner or the host sends it home (pets/PetVisits). Reports and their outcomes
// travel as requests, and VuverirozuvPopupMediator shows them to all three sides. The server settles a
// meal from either farm (settleMeal). A hot trap is sprung by the thief's own game, which kicks its pet;
// no screen leads to laying one. tests/plans/thieves.json holds every case.
void startStealing(Game& game) {
    game.start<FriendFarmPopupMediator>();  // a crop to steal, a hungry sheep to steal it, or why not
    game.start<FriendFarmPopupUIHandler>(); // the theft itself, and the trap that may wait there
    game.start<VuverirozuvPopupMediator>(); // thieves: who stole, who told, the reward
    game.start<TheftTaps>();                // taps on ripe crops of others, on thieves and on what they eat
    game.start<NpcThiefButtons>();          // thieves on the farms of NPCs
}

}
