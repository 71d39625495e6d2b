#pragma once
#include "server/model/Presence.h"

// A game learns of changes only from answers. What another player changed waits in the outbox of who must
// know, and rides in the "reloadInfo" of their next answer, be it a refusal.
namespace server {

// Puts a record into its list of the answer. One that is not sent as it is stored has a function in its
// Shelf: `static void addToAnswer(Call& call, const Record& record)`.
template <class Record> void addToAnswer(Call& call, const Record& record) {
    if constexpr (requires { Shelf<Record>::addToAnswer(call, record); })
        Shelf<Record>::addToAnswer(call, record);
    else
        call.answer.add(Shelf<Record>::lists(record).updated, record);
}

// Puts a record into the answer as it is now; the game may still hold it as it was `then`. One that is gone,
// or has moved to other lists (a pet in the stock), is listed as removed.
template <class Record> void addCurrent(Call& call, const Record& then) {
    const auto now = call.storage.find<Record>(ownerOf(then, call.player), Shelf<Record>::key(then));
    const ChangeLists lists = Shelf<Record>::lists(then);
    if (now && Shelf<Record>::lists(*now).updated == std::string_view(lists.updated))
        addToAnswer(call, *now);
    else if (lists.removed)
        call.answer.add(lists.removed, then);
}

namespace outbox {

struct Entry {
    std::string kind;
    Id owner, key;
    common::JsonText record; // as the change left it

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::kind>("kind"),
        member<&R::owner>("owner"),
        member<&R::key>("key"),
        member<&R::record>("record"),
    };
};

template <class Record> void deliver(Call& call, const Entry& entry) {
    addCurrent(call, common::fromText<Record>(entry.record.text));
}

// Every kind is known before main() begins, as an entry may be older than the program's run.
std::string_view registerKind(std::string_view kind, void (*delivery)(Call&, const Entry&));
template <class Record>
inline const std::string_view kindOf = registerKind(Shelf<Record>::KIND, deliver<Record>);

void put(Call& call, const Id& recipient, const Entry& entry);

}

// Tells a player of a record that was saved or removed, with their next answer, be it the one to this
// request.
template <class Record> void tell(Call& call, const Id& recipient, const Record& record) {
    const std::string kind(outbox::kindOf<Record>);
    const Id owner = ownerOf(record, recipient);
    outbox::put(call, recipient, {kind, owner, Shelf<Record>::key(record), {common::toText(record)}});
}

// Like `tell`, but leaves out the sender of the request, whose answer has the record already.
template <class Record> void notify(Call& call, const Id& recipient, const Record& record) {
    if (recipient != call.player) tell(call, recipient, record);
}

// Notifies the owner of a farm and its visitors.
template <class Record> void notifyFarm(Call& call, const Id& host, const Record& record) {
    notify(call, host, record);
    for (const Id& visitor : visitorsOf(call, host)) notify(call, visitor, record);
}

// Moves what waits for the player into the answer.
void deliverOutbox(Call& call);
// Drops what waits for the player: the answer to a login brings everything anyway.
void clearOutbox(Call& call);

}
