/*
 * Keeps one pending entry per changed record for each recipient and later replays it into their
 * answer through the function registered for its kind.
 */
#include "server/model/Outbox.h"

namespace server {

using outbox::Entry;

template <> struct Shelf<Entry> {
    static constexpr std::string_view KIND = "outbox";
    static Id key(const Entry& entry) {
        // Kind, owner and key together name one record, so repeated changes to it share a single
        // entry.
        return entry.kind + " " + entry.owner.text() + " " + entry.key.text();
    }
};

static auto& deliveries() {
    // Created on first use, so registrations from other files' static initialisers work in
    // whatever order these run.
    static std::map<std::string_view, void (*)(Call&, const Entry&)> byKind;
    return byKind;
}

std::string_view outbox::registerKind(std::string_view kind, void (*delivery)(Call&, const Entry&)) {
    deliveries()[kind] = delivery;
    return kind;
}

void outbox::put(Call& call, const Id& recipient, const Entry& entry) {
    if (!isSimulated(call, recipient)) call.storage.save(recipient, entry);
}

void deliverOutbox(Call& call) {
    for (const Entry& entry : call.storage.all<Entry>(call.player)) {
        if (const auto found = deliveries().find(entry.kind); found != deliveries().end())
            found->second(call, entry);
        call.storage.remove(call.player, entry);
    }
}

void clearOutbox(Call& call) {
    for (const Entry& entry : call.storage.all<Entry>(call.player)) call.storage.remove(call.player, entry);
}

}
