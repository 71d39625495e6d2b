// Presents for other players, with a daily limit for each of them.
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Postbox.h"

namespace server {

using namespace common;

// What a player has sent to one recipient on the last day that they sent anything.
struct PresentsSent {
    Id recipient;
    std::string day;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::recipient>("recipient"), member<&R::day>("day"),
                                         member<&R::num>("num")};
};

// Kept under the sender with the recipient as key, so there is one row for each pair. The first
// present of a new day overwrites the row of the earlier day, and old days don't pile up.
template <> struct Shelf<PresentsSent> {
    static constexpr std::string_view KIND = "presentsSent";
    static Id key(const PresentsSent& sent) { return sent.recipient; }
};

namespace {

constexpr std::size_t MESSAGE_LETTERS = 60;

struct PresentSettings {
    static constexpr const char* FILE = "presents.json";
    int presentsPerDay = 0; // for each recipient
    int mostLetters = 0;    // a postbox with so many takes no presents

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::presentsPerDay>("presentsPerDay"),
                                         member<&R::mostLetters>("mostLetters")};
};

struct PresentPoints {
    int num = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::num>("num")};
};

// A row from another day counts as nothing sent: with 3 presents noted yesterday, today's answer
// is a new row with num 0. Nothing is stored here; sendPresent saves the row once it has raised
// the count.
PresentsSent sentToday(Call& call, const Id& recipient) {
    const std::string today = dayText(call.now());
    const auto sent = call.storage.find<PresentsSent>(call.player, recipient);
    return sent && sent->day == today ? *sent : PresentsSent{recipient, today};
}

// Zero for the player themselves, which makes sendPresent refuse a present to oneself. The lower
// bound matters when presentsPerDay was reduced during a day: a limit of 3 after 5 presents gives
// 0, not -2.
int presentsLeft(Call& call, const Id& recipient) {
    if (recipient == call.player) return 0;
    return std::max(0, call.settings<PresentSettings>().presentsPerDay - sentToday(call, recipient).num);
}

void answerPresentsLeft(Call& call, const Id& recipient) {
    call.answer.set("updatedPresentAp", PresentPoints{presentsLeft(call, recipient)});
}

// The letter bears the account's name, whatever "name" the request gives.
void sendPresent(Call& call) {
    const Id recipient = call.user(call.id("targetUserId")).userId;
    const PresentType* present = call.data.presentTypeList.find(call.id("presentId"));
    const std::string message = call.text("message");
    if (!present || !isAvailableName(call, message, MESSAGE_LETTERS))
        throw Refusal{ARGUMENT, "no such present, or its message isn't allowed"};
    // Registered ahead of the two refusals below, so that their answers also tell how many
    // presents are left. It captures by value because it runs after this function has been left,
    // when its locals are gone.
    call.ifRefused.emplace_back([=](Call& news) { answerPresentsLeft(news, recipient); });
    if (presentsLeft(call, recipient) == 0) throw Refusal{NO_PRESENT_LEFT};
    // Counts the recipient's letters of every kind, not only presents. With mostLetters at 50, a
    // postbox of 49 takes one more and a postbox of 50 refuses.
    if (std::ssize(call.storage.all<PostBoxInfo>(recipient)) >= call.settings<PresentSettings>().mostLetters)
        throw Refusal{POSTBOX_IS_FULL};

    // The raised count has to be saved before the last line, since answerPresentsLeft reads it
    // back from storage.
    PresentsSent sent = sentToday(call, recipient);
    ++sent.num;
    call.storage.save(call.player, sent);
    const PriceRow gift{Attr::ITEM, present->itemTypeId, present->num};
    post(call, recipient, {call.user(call.player).name, message, attachmentOf(gift)});
    answerPresentsLeft(call, recipient);
}

constexpr Endpoint ENDPOINTS[] = {
    {"sendPresent.php", sendPresent},
};

}

extern const Feature PRESENTS{
    .endpoints = ENDPOINTS, .load = loadSettings<PresentSettings>, .addToVisit = answerPresentsLeft};

}
