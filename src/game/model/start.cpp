#include "game/model/CharmBattlePetInfoListProxy.h"
#include "game/model/DecoLists.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/FarmSocket.h"
#include "game/model/FieldLists.h"
#include "game/model/FriendApProxy.h"
#include "game/model/FriendCityInfoListProxy.h"
#include "game/model/FriendInfoListProxy.h"
#include "game/model/InventoryListProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/model/MonsterLists.h"
#include "game/model/OwnerChargeBonusProxy.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/OwnerPostBoxListProxy.h"
#include "game/model/OwnerQuestInfoProxy.h"
#include "game/model/PetCollectionListProxy.h"
#include "game/model/PetLists.h"
#include "game/model/RequestLists.h"
#include "game/model/SocialFriendInfoProxy.h"
#include "game/model/TouchRequest.h"
#include "game/model/UserActionProxy.h"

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
