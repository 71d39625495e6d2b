#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// Most ways to another farm. The friend panel numbers its slots from 0 over all pages: the NPC farms, the
// last of them first, and then the friends.
class FriendListUIHandler : public Module {
public:
    static constexpr int INVITE_SLOT = -1;

    explicit FriendListUIHandler(Game& game);

    void onSelectFriendSlot(int slot);
    // The friend after the one visited last, and the first again after the last. Visits from the search
    // window or by a link don't count.
    void onNextFriend();
    // Visits any user, friend or not.
    void gotoFriendFarmByUserId(const common::Id& userId);

private:
    void visitFriend(const common::Id& userId, int slot);
    int firstFriendSlot() const;
    void refuse(const char* textKey) const;
};

// Answers a tap on a slot, whose button has the slot's number + 1 as its tag. Without a tag it would be the
// invitation, which has a button of its own instead.
class FriendSlotUIHandler : public Module {
public:
    static constexpr int tagOfSlot(int slot) { return slot - FriendListUIHandler::INVITE_SLOT; }

    explicit FriendSlotUIHandler(Game& game);

private:
    void onTouchSlot(const UiEvent& tap);
};

}
