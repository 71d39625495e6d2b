#include "game/features/friends/FriendRequestReminder.h"

#include "game/features/friends/FriendListPanelMediator.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/effects/EffectManager.h"

namespace game {

FriendRequestReminder::FriendRequestReminder(Game& game)
    : Module(game) {
    observe(SocialFriendInfoProxy::UPDATE, [this](const auto&) { onEffectRequest_Recv(); });
    observe(SocialFriendInfoProxy::UPDATE_LIST, [this](const auto&) { onEffectRequest_Recv(); });
    observe(SocialFriendInfoProxy::REMOVE_LIST, [this] { onEffectRequest_Recv(); });
    observe(SocialFriendInfoProxy::DROPPED, [this](const auto&) { onEffectRequest_Recv(); }); // switched off
}

void FriendRequestReminder::onEffectRequest_Recv() {
    friendBtnScheduleID_.reset();
    if (!use<OwnerInfoProxy>().getsocialFriendOn() || !use<SocialFriendInfoProxy>().checkRequest_Recv())
        return;
    friendBtnScheduleID_ = std::make_shared<bool>();
    wriggleLater();
}

void FriendRequestReminder::wriggleLater() {
    game().after(1, [this, schedule = std::weak_ptr(friendBtnScheduleID_)] {
        if (schedule.expired()) return;
        wriggleLater();
        wriggle();
    });
}

// The button keeps still behind a cut scene, a story scene or a notice, all of which are popups.
void FriendRequestReminder::wriggle() const {
    const auto& panel = use<FriendListPanelMediator>();
    if (!use<InputModeProxy>().is({InputModeProxy::FRIEND_LIST}) || !panel.isOpen()) return;
    if (use<EffectStateProxy>().isRunning() || use<PopupWindowManager>().isOpen()) return;
    // A wriggle ends at the size at which it began, so it waits while the button is still popping in.
    engine::Node& button = panel.layout().at("flButton4");
    if (!button.running())
        use<EffectManager>().wriggleEffect(button.shared_from_this(), {.isTouched = false});
}

}
