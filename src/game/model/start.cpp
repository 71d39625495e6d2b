#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendCityInfoListProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/pets/PetCollectionListProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/TouchRequest.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerChargeBonusProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/model/screen/EffectStateProxy.h"

namespace game {

// The lists must exist before the first answer arrives.
void startModel(Game& game) {
    game.start<OwnerInfoProxy>();              // the player: level, name, limits
    game.start<OwnerFarmInfoProxy>();          // the player's farm
    game.start<OwnerFarmListInfoProxy>();      // all the player's farms
    game.start<CurrentUserInfoProxy>();        // whose farm is on screen
    game.start<CurrentFarmInfoProxy>();        // the farm on screen
    game.start<ItemListProxy>();               // items, gold, candies, experience
    game.start<InventoryListProxy>();          // inventory slots
    game.start<OwnerChargeBonusProxy>();       // a bonus on bought candies
    game.start<CurrentFieldListProxy>();       // fields on screen
    game.start<OwnerFieldListProxy>();         // the player's fields
    game.start<CurrentDecoListProxy>();        // decorations and buildings on screen
    game.start<OwnerDecoListProxy>();          // the player's decorations and buildings
    game.start<OwnerPetListProxy>();           // the player's sheep
    game.start<CurrentPetListProxy>();         // sheep on screen, with guests and thieves
    game.start<OwnerStockPetListProxy>();      // sheep in the stock
    game.start<FriendApProxy>();               // what is left to do today on another farm: helps, steals
    game.start<OwnerRequestListProxy>();       // requests to the player: helps, reports, calls for help
    game.start<OwnerSendRequestListProxy>();   // requests that the player has sent
    game.start<CurrentUserRequestListProxy>(); // requests to the owner of the farm on screen
    game.start<CurrentFarmMonsterProxy>();     // wolves on screen
    game.start<OwnerMonsterProxy>();           // the player's wolves
    game.start<EffectEventHandler>();          // ends a cut scene that reports its finish
    game.start<FarmSocketHandler>();      // changes by others on the same farm; no such service is reached
    game.start<PetCollectionListProxy>(); // breeds that the player has ever owned
    game.start<TouchRequest>();           // a sheep that asks to be touched
    game.start<UserActionProxy>();        // how often the player has done what quests count
    game.start<SocialFriendInfoProxy>();  // friends, friend requests, recommended players
    game.start<OwnerQuestInfoProxy>();    // quests and their goals
    game.start<OwnerPostBoxListProxy>();  // letters
    game.start<CharmBattlePetInfoListProxy>(); // the team of the charm battle, its record and rank
    game.start<FriendInfoListProxy>();         // friends in the order in which they are shown
    game.start<FriendCityInfoListProxy>();     // the farms of the user visited last
}

}
