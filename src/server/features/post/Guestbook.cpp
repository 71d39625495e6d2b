// The guestbook, and the steal log that is read through it.
#include "server/features/post/Guestbook.h"

#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/FriendPoints.h"
#include "server/model/StealLog.h"

namespace server {

using namespace common;

namespace {

constexpr std::size_t LINES_KEPT = 100;

void addLine(Call& call, const Id& writerId, const Id& owner, const std::string& message, std::int64_t time) {
    // The writer's name and picture are stored with the line as they are at this moment.
    const UserRecord writer = call.user(writerId);
    call.storage.save(owner,
                      GuestbookMessageInfo{call.storage.nextId("guestbookLine"), owner, writerId, writer.name,
                                           message, time, dateText(time), writer.thumbnailURL});
    // The new line is saved first, so the 101st pushes out the oldest. One removal is enough, as
    // each call adds one line.
    const auto lines = call.storage.all<GuestbookMessageInfo>(owner);
    if (lines.size() > LINES_KEPT) call.storage.remove(owner, lines.front());
}

template <class Row> void answerRows(Call& call, const char* list, const std::vector<Row>& rows) {
    call.answer.set(list, rows);
    call.answer.set("count", static_cast<int>(rows.size()));
}

// Anybody may read a guestbook; a steal log is always the player's own.
void getMessageList(Call& call) {
    // A guestbookLog of 0 asks for the steal log, any other number for the guestbook.
    if (call.number("guestbookLog") == 0)
        return answerRows(call, "StealCropList", stealLogOf(call, call.player));
    auto lines = call.storage.all<GuestbookMessageInfo>(call.id("ownerUserId"));
    // Only the answer gets encrypted pictures; this list is a copy, and the stored lines stay as
    // they are.
    for (GuestbookMessageInfo& line : lines)
        line.thumbnailURL = call.world.fieldCipher.encrypt(line.thumbnailURL);
    answerRows(call, "GuestbookList", lines);
}

// The line bears the account's name, whatever nickname the request gives.
void writeMessage(Call& call) {
    const Id owner = call.user(call.id("ownerUserId")).userId;
    const std::string message = call.text("message");
    if (owner == call.player) throw Refusal{ARGUMENT, "the guestbook is the writer's own"};
    // Both checks come before the point is spent, so a message that isn't accepted costs nothing.
    if (friendPoints(call, call.player, owner).writeMsg <= 0 ||
        !isAvailableName(call, message, GUESTBOOK_LETTERS))
        throw Refusal{.error = CANNOT_WRITE_MESSAGE, .denied = "isAvailableMsg"};
    spendPoint(call, call.player, owner, &FriendPointsRecord::writeMsg);
    addLine(call, call.player, owner, message, call.now());
}

void removeMessage(Call& call) {
    // With ALL_OF_WRITER each line by that writer goes, otherwise the one with the given userKey.
    // The search covers only the player's own guestbook.
    const bool removesAll = call.number("deleteOption") == static_cast<int>(GuestbookRemoval::ALL_OF_WRITER);
    for (const GuestbookMessageInfo& line : call.storage.all<GuestbookMessageInfo>(call.player))
        if (removesAll ? line.writerUserId == call.id("writerUserId") : line.userKey == call.id("userKey"))
            call.storage.remove(call.player, line);
}

// "guestbook": [{"writer": 1, "message": "こんにちは", "age": 600}], the oldest first. With an "owner", a
// line stands in that player's guestbook.
// "stealLog": [{"writerUserId": 1, "petName": "もこ", "cropId": 102, "isKick": true}], an hour apart.
struct GuestbookPlan {
    struct Planned {
        Id writer;
        std::string message;
        int age = 0; // seconds
        // Without it the line goes to the player for whom the plan is carried out.
        std::optional<Id> owner;

        template <class R>
        static constexpr Member MEMBERS[] = {member<&R::writer>("writer"), member<&R::message>("message"),
                                             member<&R::age>("age"), member<&R::owner>("owner")};
    };
    std::vector<Planned> guestbook;
    // Rows need only what the example above shows; fillStealLog sets the player, the thief's name
    // and picture, the times and the logId.
    std::vector<StealCropLogInfo> stealLog;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::guestbook>("guestbook"),
                                         member<&R::stealLog>("stealLog")};
};

// Begins one hour per row before now, and each row moves on by an hour before it is stamped, so
// the last is dated now. With 3 rows at second 36000 the start is 25200 and the rows get 28800,
// 32400 and 36000.
void fillStealLog(Call& call, std::vector<StealCropLogInfo> rows) {
    constexpr int HOUR = 60 * 60;
    std::int64_t time = call.now() - HOUR * std::ssize(rows);
    for (StealCropLogInfo& row : rows) {
        const UserRecord thief = call.user(row.writerUserId);
        row.userId = call.player;
        row.writerUserNick = thief.name;
        row.thumbnailURL = thief.thumbnailURL;
        row.sec = time += HOUR;
        row.date = dateText(time);
        row.logId = call.storage.nextId("stealLog");
        call.storage.save(call.player, row);
    }
}

void fillGuestbooks(Call& call, const GuestbookPlan& plan) {
    // Lines get their ids in the order of the plan, whatever their ages, so the plan has to list
    // the oldest first.
    for (const auto& [writer, message, age, owner] : plan.guestbook)
        addLine(call, writer, owner.value_or(call.player), message, call.now() - age);
    fillStealLog(call, plan.stealLog);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getMessageList.php", getMessageList, ""},
    {"writeMessage.php", writeMessage, "writerUserId"},
    {"removeMessage.php", removeMessage, "ownerUserId"},
};

}

extern const Feature GUESTBOOK{.endpoints = ENDPOINTS, .plan = planPart<GuestbookPlan, fillGuestbooks>()};

}
