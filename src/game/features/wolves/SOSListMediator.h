#pragma once
#include "game/hud/HudScreen.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/ui/ListView.h"

#include <set>

namespace game {

// The screen on which the player picks the friends to call for help against the wolf.
class SOSListMediator : public HudScreen {
public:
    explicit SOSListMediator(Game& game);

private:
    void onOpen() override;
    void onRefresh() override;
    void onFactorySendSlot(Cell& slot, const FriendInfo& info) const;
    void onSelectSendSosSlot(Cell& slot, const FriendInfo& info);
    void onTouchSendRequestBtn();
    void showHint(int hp) const;
    void chooseFirst(const std::vector<FriendInfo>& friends);
    bool isCalledAlready(const Id& userId) const;

    ListView<FriendInfo> friends_;
    std::set<Id> selectedFriendList_;
};

}
