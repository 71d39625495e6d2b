/*
 * Describes the requests for letters, presents and the guestbook as small structs that fill in a
 * script name and its fields. Callers run them through the command launcher and read the answer in
 * a callback. Commands that clear appliesAnswer leave the answer to that callback or to their own
 * beforeDispatch hook.
 */
#pragma once
#include "common/records/Guestbook.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"

namespace game {

struct GetPostboxListCmd : BaseLanholmApiCmd {
    GetPostboxListCmd()
        : BaseLanholmApiCmd("getPostboxList.php", {{"userId", PLAYER}}) {
        // The hook handles the letters, so the caller needs no callback.
        beforeDispatch = applyPostboxes;
    }
};

struct receivePostboxCmd : BaseLanholmApiCmd {
    explicit receivePostboxCmd(const Id& postboxId)
        : BaseLanholmApiCmd("receivePostbox.php", {{"userId", PLAYER}, {"postboxId", postboxId}}) {}
};

struct SendPresentCmd : BaseLanholmApiCmd {
    SendPresentCmd(const Id& recipient, const Id& presentId, const std::string& name,
                   const std::string& message)
        : BaseLanholmApiCmd("sendPresent.php", {{"userId", PLAYER},
                                                {"targetUserId", recipient},
                                                {"presentId", presentId},
                                                {"name", name},
                                                {"message", message}}) {}
};

// The two books of a farm, as the request numbers them.
enum class Book { STEAL_LOG, GUESTBOOK };

struct GetGuestbookListCmd : BaseLanholmApiCmd {
    // The book travels as its enum value, 0 for the steal log and 1 for the guestbook, so the
    // order of Book is part of the request.
    GetGuestbookListCmd(const Id& owner, Book book)
        : BaseLanholmApiCmd("getMessageList.php",
                            {{"ownerUserId", owner}, {"guestbookLog", static_cast<int>(book)}}) {
        appliesAnswer = false;
    }
};

struct GuestbookWriteCmd : BaseLanholmApiCmd {
    // The crop and item fields are -1 because a written line, unlike a theft, concerns neither.
    GuestbookWriteCmd(const Id& owner, const std::string& nickname, const std::string& message)
        : BaseLanholmApiCmd("writeMessage.php", {{"ownerUserId", owner},
                                                 {"writerUserId", PLAYER},
                                                 {"writerUserNick", nickname},
                                                 {"message", message},
                                                 {"messageType", 1},
                                                 {"cropId", -1},
                                                 {"useItemId", -1}}) {
        appliesAnswer = false;
        beforeDispatch = [](Game& game, const Answer& answer) {
            // The field may be absent, and then the points stay as they are. FriendApProxy's
            // writeMsg decides which button the writing paper shows, so this update must not be
            // lost when appliesAnswer is off.
            if (const Answer points = answer["updatedFriendAp"])
                game.use<FriendApProxy>().update(points.as<common::FriendPointsRecord>());
        };
    }
};

// Removes lines from the player's own guestbook.
struct GuestbookRemoveCmd : BaseLanholmApiCmd {
    // ONE_LINE needs the line's userKey to tell it from others by the same writer; ALL_OF_WRITER
    // goes with the default 0.
    GuestbookRemoveCmd(common::GuestbookRemoval what, const Id& writer, const Id& userKey = 0)
        : BaseLanholmApiCmd("removeMessage.php", {{"ownerUserId", PLAYER},
                                                  {"writerUserId", writer},
                                                  {"userKey", userKey},
                                                  {"deleteOption", static_cast<int>(what)}}) {
        appliesAnswer = false;
    }
};

}
