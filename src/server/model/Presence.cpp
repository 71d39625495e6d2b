/*
 * Remembers for each user when they logged in, whose farm they loaded last and whether a real game
 * plays them. Logins and visits overwrite one record per user. The record's mark lists guests
 * under their host, which lets visitorsOf find them without going through all users.
 */
#include "server/model/Presence.h"

namespace server {
namespace {

constexpr int LONGEST_VISIT = 3600; // seconds; nobody says when they close the game

struct Presence {
    Id userId, host;
    std::int64_t loginAt = 0, arrivedAt = 0;
    bool hasGame = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),       member<&R::host>("host"),       member<&R::loginAt>("loginAt"),
        member<&R::arrivedAt>("arrivedAt"), member<&R::hasGame>("hasGame"),
    };
};

}

template <> struct Shelf<Presence> {
    static constexpr std::string_view KIND = "presence";
    // The empty key leaves room for one presence per user.
    static Id key(const Presence&) { return {}; }
    static std::string mark(const Presence& presence) {
        // Guests are marked with their host's id: user 7 on the farm of 12 gets "12". On their own
        // farm, or with host 0, they get no mark and are nobody's visitor.
        return presence.host == presence.userId || presence.host == 0 ? "" : presence.host.text();
    }
};

static Presence presenceOf(Call& call, const Id& userId) {
    // The default is not saved. It places the user at home with no game.
    return call.storage.find<Presence>(userId).value_or(Presence{userId, userId, call.now(), call.now()});
}

bool isSimulated(Call& call, const Id& userId) {
    // User 501 is simulated until noteLogin sets hasGame, user 1001 never is.
    return userId.number() <= LAST_SIMULATED && !presenceOf(call, userId).hasGame;
}

void noteLogin(Call& call) {
    call.storage.save(call.player, Presence{call.player, call.player, call.now(), call.now(), true});
}

void noteSeen(Call& call, const Id& userId, std::int64_t time) {
    // Replaces the whole record, so hasGame falls back to false.
    call.storage.save(userId, Presence{userId, userId, time, time});
}

std::string lastLoginOf(Call& call, const Id& userId) {
    return common::dateText(presenceOf(call, userId).loginAt);
}

void noteVisit(Call& call, const Id& host) {
    Presence presence = presenceOf(call, call.player);
    presence.host = host;
    presence.arrivedAt = call.now();
    call.storage.save(call.player, presence);
}

Id farmOnScreenOf(Call& call, const Id& userId) { return presenceOf(call, userId).host; }

std::vector<Id> visitorsOf(Call& call, const Id& host) {
    std::vector<Id> visitors;
    for (Presence& visitor : call.storage.marked<Presence>(host.text())) {
        // A visit of exactly 3600 seconds still counts.
        if (call.now() - visitor.arrivedAt <= LONGEST_VISIT) {
            visitors.push_back(visitor.userId);
            continue;
        }
        visitor.host = 0; // so that the guests of a much visited farm don't pile up
        call.storage.save(visitor.userId, visitor);
    }
    return visitors;
}

}
