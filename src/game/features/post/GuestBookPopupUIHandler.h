/*
 * Declares the stateless handler that GuestBookPopupMediator calls from row buttons and that calls
 * back into its load().
 */
#pragma once
#include "common/records/Guestbook.h"
#include "game/lib/Module.h"

namespace game {

// What the buttons in the rows of guestbook and steal log do.
class GuestBookPopupUIHandler : public Module {
public:
    using Module::Module;

    void sendMessage(const std::string& message) const;
    void onCannotWrite() const;
    void askToDelete(const common::GuestbookMessageInfo& line) const;
    void stealCropRemoveFriend(const common::Id& userId) const;
    void visit(common::Id userId) const;

private:
    // These three form a chain: a removed line may lead to the question about the friend, and a
    // YES there to the removal.
    void deleteGuestbookMsg(const common::GuestbookMessageInfo& line) const;
    void deleteSocialFriendMsg(const common::Id& userId) const;
    void deleteSocialFriend(const common::Id& userId) const;

    std::string text(const char* key) const;
    void reload() const;
};

}
