#include "game/features/crafting/CodiListPopupMediator.h"
#include "game/features/crafting/CombinationFarmEffectPopupMediator.h"
#include "game/features/crafting/CraftFace.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/crafting/MagiCombinationWindowMediator.h"
#include "game/features/crafting/OwnedRecipes.h"
#include "game/features/crafting/SheepFace.h"

namespace game {

void startCrafting(Game& game) {
    game.start<OwnerCombinationListProxy>();
    game.start<OwnerCraftListProxy>();
    game.start<CraftSlotNumProxy>();
    game.start<CraftingSlotListProxy>();
    game.start<MagiCombinationWindowMediator>();
    game.start<CraftFace>();
    game.start<SheepFace>();
    game.start<CodiListPopupMediator>();
    game.start<CombinationFarmEffectPopupMediator>();
}

}
