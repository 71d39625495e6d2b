/*
 * Carries out what the rows' buttons ask for: it checks the request, puts a question where one is
 * needed, runs the command and has the mediator load the book again. Deleting a line can lead on
 * to ending the friendship with its writer, and the steal log reaches that same last step,
 * deleteSocialFriend(), by its own route. The class keeps no state, so whatever a later step needs
 * travels in the callbacks as a copy.
 */
#include "game/features/post/GuestBookPopupUIHandler.h"

#include "game/features/friends/FriendListUIHandler.h"
#include "game/features/post/GuestBookPopupMediator.h"
#include "game/features/post/PostCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

using common::GuestbookMessageInfo;
using common::GuestbookRemoval;

std::string GuestBookPopupUIHandler::text(const char* key) const {
    return use<LocalizeManager>().getString(key);
}
void GuestBookPopupUIHandler::onCannotWrite() const { use<MessageBox>().tell("ERROR_GUESTBOOK_WRITE"); }
void GuestBookPopupUIHandler::reload() const { use<GuestBookPopupMediator>().load(); }

void GuestBookPopupUIHandler::sendMessage(const std::string& message) const {
    // The second text is the edit box's placeholder, so a box that hands back its hint counts as
    // empty.
    if (message.empty() || message == text("TXT_GUESTBOOK_TOUCHBOX"))
        return use<MessageBox>().tell("TXT_CANNOT_SEND_GUESTMSG");
    const GuestbookWriteCmd command(use<CurrentFarmInfoProxy>()->userId, use<OwnerInfoProxy>()->name,
                                    message);
    runAsyncCmd(command, {.busy = true}, [this](const Answer& answer) {
        if (answer.ok())
            use<MessageBox>().show(
                {.text = text("TXT_SEND_GUESTMSG"), .onAnswer = [this](auto) { reload(); }});
        else if (answer.get<std::optional<bool>>("isAvailableMsg") == false)
            use<MessageBox>().tell("TXT_FAILED_1");
    });
}

void GuestBookPopupUIHandler::visit(Id userId) const {
    if (use<FriendInfoListProxy>().getFriendNumByUserId(userId) == 0)
        return use<MessageBox>().tell("TXT_CANNOT_VISIT_FRIEND");
    use<FriendListUIHandler>().gotoFriendFarmByUserId(userId);
}

// --- Removing lines and friends

void GuestBookPopupUIHandler::askToDelete(const GuestbookMessageInfo& line) const {
    use<MessageBox>().ask(text("TXT_GUESTBOOK_DELETE"), [this, line] { deleteGuestbookMsg(line); });
}

// The answer isn't examined: for a social friend the question about the friendship follows, and
// for others the reload shows what the book now holds.
void GuestBookPopupUIHandler::deleteGuestbookMsg(const GuestbookMessageInfo& line) const {
    const Id writer = line.writerUserId;
    runAsyncCmd(GuestbookRemoveCmd(GuestbookRemoval::ONE_LINE, writer, line.userKey), {.busy = true},
                [this, writer](const Answer&) {
                    use<FriendInfoListProxy>().isSocialFriend(writer) ? deleteSocialFriendMsg(writer)
                                                                      : reload();
                });
}

void GuestBookPopupUIHandler::deleteSocialFriendMsg(const Id& userId) const {
    use<MessageBox>().show({.text = text("TXT_GUESTBOOK_DELETE2"),
                            .kind = MessageBox::Kind::REMOVE_FRIEND,
                            .onAnswer = [this, userId](MessageBox::Choice answer) {
                                // Any answer but YES still reloads, because the line was removed
                                // before this question and its row is still on screen.
                                answer == MessageBox::Choice::YES ? deleteSocialFriend(userId) : reload();
                            }});
}

void GuestBookPopupUIHandler::stealCropRemoveFriend(const Id& userId) const {
    const auto& friends = use<FriendInfoListProxy>();
    // The order picks the text: first somebody who is no friend at all, then a friend who isn't a
    // social one and can't be removed here.
    if (!friends.getFriendInfoByUserId(userId)) return use<MessageBox>().tell("TXT_CANNOT_REMOVE_FRIEND");
    if (!friends.isSocialFriend(userId)) return use<MessageBox>().tell("TXT_CANNOT_REMOVE_KAKAO_FRIEND");
    use<MessageBox>().ask(text("TXT_STEALCROPLOG_REMOVE_FRIEND"),
                          [this, userId] { deleteSocialFriend(userId); });
}

// Ends the friendship and deletes the friend's lines. If it can't be ended, the lines stay.
void GuestBookPopupUIHandler::deleteSocialFriend(const Id& userId) const {
    // A friendship can't end while either side keeps a pet of the other. If both do, the text
    // about the player's own pet wins.
    const bool hasMyPet = use<OwnerPetListProxy>().getNumberOfPetInFriendUser(userId) > 0;
    if (hasMyPet || use<CurrentPetListProxy>().getNumberOfPetOfTargetUser(userId) > 0) {
        use<MessageBox>().tell(hasMyPet ? "CANNOT_REMOVE_FRIEND_HAS_MY_PET"
                                        : "CANNOT_REMOVE_FRIEND_PET_IN_MY_FARM");
        return reload(); // a line may have been deleted just before
    }
    runAsyncCmd(RemoveSocialFriendCmd(userId), {.busy = true}, [this, userId](const Answer& answer) {
        if (!answer.ok()) return reload();
        // Sent from inside the first answer, so the lines go after the friendship has ended. No
        // userKey is given, as this option concerns all lines of the writer.
        runAsyncCmd(GuestbookRemoveCmd(GuestbookRemoval::ALL_OF_WRITER, userId), {.busy = true},
                    [this](const Answer&) { reload(); });
    });
}

}
