#pragma once
#include "game/ui/Window.h"

#include <map>
#include <optional>

namespace game {

// The panel at the lower edge from which the player visits other farms: eight slots a page, first the NPC
// farms and then the friends.
class FriendListPanelMediator : public Window {
public:
    explicit FriendListPanelMediator(Game& game);

    void init() const; // the badge with the number of friend requests
    void refreshFriendList() const;
    // The present slot of the friend whom `shownSlot` shows: the order may have changed. None for a friend
    // who is gone.
    std::optional<int> currentSlotOf(int shownSlot) const;

private:
    void onOpen() override;
    void onClose() override { slots_.clear(); }
    void onRefresh() override;
    void onTouchPrevBtn() { showPage(currentListPage_ > 1 ? currentListPage_ - 1 : maxListPage_); }
    void onTouchNextBtn() { showPage(currentListPage_ < maxListPage_ ? currentListPage_ + 1 : 1); }
    void showPage(int page);
    void makeFriendListSlot(int page);

    int currentListPage_ = 1, maxListPage_ = 1;
    std::vector<std::unique_ptr<Layout>> slots_;
    std::map<int, common::Id> shownFriends_; // by slot
};

}
