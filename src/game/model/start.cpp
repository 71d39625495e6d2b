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
    game.start<OwnerInfoProxy>();
    game.start<OwnerFarmInfoProxy>();
    game.start<OwnerFarmListInfoProxy>();
    game.start<CurrentUserInfoProxy>();
    game.start<CurrentFarmInfoProxy>();
    game.start<ItemListProxy>();
    game.start<InventoryListProxy>();
    game.start<OwnerChargeBonusProxy>();
    game.start<CurrentFieldListProxy>();
    game.start<OwnerFieldListProxy>();
    game.start<CurrentDecoListProxy>();
    game.start<OwnerDecoListProxy>();
    game.start<OwnerPetListProxy>();
    game.start<CurrentPetListProxy>();
    game.start<OwnerStockPetListProxy>();
    game.start<FriendApProxy>();
    game.start<OwnerRequestListProxy>();
    game.start<OwnerSendRequestListProxy>();
    game.start<CurrentUserRequestListProxy>();
    game.start<CurrentFarmMonsterProxy>();
    game.start<OwnerMonsterProxy>();
    game.start<EffectEventHandler>();
    game.start<FarmSocketHandler>();
    game.start<PetCollectionListProxy>();
    game.start<TouchRequest>();
    game.start<UserActionProxy>();
    game.start<SocialFriendInfoProxy>();
    game.start<OwnerQuestInfoProxy>();
    game.start<OwnerPostBoxListProxy>();
    game.start<CharmBattlePetInfoListProxy>();
    game.start<FriendInfoListProxy>();
    game.start<FriendCityInfoListProxy>();
}

}
