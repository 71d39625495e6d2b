#include "game/features/social/InviteFriendMediator.h"
#include "game/features/social/TwitterFlow.h"
#include "game/features/social/TwitterLink.h"
#include "game/features/social/WriteTweetPopupMediator.h"

namespace game {

void startSocial(Game& game) {
    game.start<TwitterLink>();
    game.start<TwitterFlow>();
    game.start<WriteTweetPopupMediator>();
    game.start<InviteFriendMediator>();
}

}
