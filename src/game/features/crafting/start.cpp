#include "game/features/crafting/CodiListPopupMediator.h"
#include "game/features/crafting/CombinationFarmEffectPopupMediator.h"
#include "game/features/crafting/CraftFace.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/crafting/MagiCombinationWindowMediator.h"
#include "game/features/crafting/OwnedRecipes.h"
#include "game/features/crafting/SheepFace.h"

namespace game {

// Recipes are items. One popup shows a recipe (CombinationPopupMediator); CraftFace or SheepFace fills it,
// and after a craft or a purchase it is closed and opened anew from the lists. A lost draw of a combination
// is an error answer whose costs stay spent.
void startCrafting(Game& game) {
    game.start<OwnerCombinationListProxy>();     // the player's recipes for combining sheep
    game.start<OwnerCraftListProxy>();           // the player's recipes for crafts
    game.start<CraftSlotNumProxy>();             // how many slots each recipe has
    game.start<CraftingSlotListProxy>();         // the crafts in progress
    game.start<MagiCombinationWindowMediator>(); // the screen of the player's recipes
    game.start<CraftFace>();             // the recipe of a craft: materials, slots, collecting the product
    game.start<SheepFace>();             // the recipe of a combination: costs, and which sheep is changed
    game.start<CodiListPopupMediator>(); // from a sheep's card: what it can be turned into
    game.start<CombinationFarmEffectPopupMediator>(); // the magic that changes the sheep
}

}
