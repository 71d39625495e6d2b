#pragma once
#include "game/ui/Popup.h"

namespace game {

enum class FriendShipPage { WEEKLY_REWARD, INVITE_REWARD };

// Explains the rewards for the week's friendship points, or those for invited friends. No button of the game
// leads here yet.
class FriendShipPopupUIMediaor : public Popup<FriendShipPage> {
public:
    explicit FriendShipPopupUIMediaor(Game& game);

    void onFriendShipPopup() { show(FriendShipPage::WEEKLY_REWARD); }
    void onInviteRewardPopup() { show(FriendShipPage::INVITE_REWARD); }

private:
    void onOpen() override;
    void onRefresh() override;
    void updateWeeklyTime() const;
    void updateInviteWindow() const;
    void onTouchInvite();
};

}
