#include "game/features/stealing/FriendFarmPopupMediator.h"
#include "game/features/stealing/FriendFarmPopupUIHandler.h"
#include "game/features/stealing/NpcThiefButtons.h"
#include "game/features/stealing/TheftTaps.h"
#include "game/features/stealing/VuverirozuvPopupMediator.h"

namespace game {

void startStealing(Game& game) {
    game.start<FriendFarmPopupMediator>();
    game.start<FriendFarmPopupUIHandler>();
    game.start<VuverirozuvPopupMediator>();
    game.start<TheftTaps>();
    game.start<NpcThiefButtons>();
}

}
