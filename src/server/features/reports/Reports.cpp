// Error reports and usage statistics from the game.
#include "common/Json.h"
#include "common/Log.h"
#include "common/Url.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"

#include <nlohmann/json.hpp>

namespace server {
namespace {

using namespace common;

// How a story scene was watched.
struct SceneEvent {
    std::string date, eventSceneName, status;
    int userLevel = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::date>("date"),
        member<&R::userLevel>("userLevel"),
        member<&R::eventSceneName>("eventSceneName"),
        member<&R::status>("status"),
    };
};

struct SceneStats {
    std::vector<SceneEvent> list;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::list>("list")};
};

}

// Stands between two unnamed namespaces because a specialization must be declared in a namespace
// that encloses its template. Each player has a single row holding the whole list.
template <> struct Shelf<SceneStats> {
    static constexpr std::string_view KIND = "eventSceneStats";
    static Id key(const SceneStats&) { return {}; }
};

namespace {

constexpr std::size_t LONGEST = 16 << 10;
constexpr int MOST_PER_DAY = 100;

void report(Call& call) {
    // The day is part of the counter's name, so counting starts afresh each day. The name holds no
    // player: the limit is for all reports together. Beyond it, a report is dropped without an
    // error.
    const std::string day = "reports of " + dayText(call.now());
    if (call.storage.nextId(day) > MOST_PER_DAY) return;
    // Decoded first and cut afterwards, so the limit of 16384 bytes holds for the text that
    // reaches the log.
    const std::string what = urlDecode(call.text("err")).substr(0, LONGEST);
    // Put into one line, so that line breaks in the report can't look like further entries of the
    // log.
    log(inOneLine("server: a game of player " + call.text("userId").substr(0, 20) +
                  " reports: " + withoutSecrets(what)));
}

// Anybody can send a remote log, without a login key. So only events of scenes are kept, and only so many for
// each player.
constexpr std::size_t MOST_SCENE_EVENTS = 200, LONGEST_SCENE_NAME = 100;
constexpr std::string_view STATUSES[] = {"seen", "skip", "downloadCanceled"};

// Gives null for a missing member. As contains is false for anything but an object, calls can be
// nested: without "$push", the search for "list" gives null as well.
nlohmann::json memberOf(const nlohmann::json& object, const char* name) {
    return object.contains(name) ? object[name] : nlohmann::json();
}

void recordRemoteLog(Call& call) {
    // The event is expected as {"$push": {"list": {...}}}, and its owner in the criteria as
    // {"userId": ...}.
    const auto pushed = memberOf(memberOf(parseJson(call.text("__NEW_OBJECT__")), "$push"), "list");
    const auto userId = memberOf(parseJson(call.text("__CRITERIA__")), "userId");
    if (call.text("__COLLECTION_NAME__") != Shelf<SceneStats>::KIND ||
        call.text("__COMMAND_TYPE__") != "updateCmd" || !pushed.is_object() || userId.is_null())
        throw Refusal{ARGUMENT, "no event of a scene"};
    const Id owner = call.user(read<Id>(userId)).userId;
    auto event = read<SceneEvent>(pushed);
    // The name's length and the fixed set of statuses bound what one event can add to storage.
    if (event.eventSceneName.size() > LONGEST_SCENE_NAME || std::ranges::count(STATUSES, event.status) == 0)
        throw Refusal{ARGUMENT, "no such scene or status"};
    // The server's time replaces the date that the game sent.
    event.date = dateText(call.now());

    SceneStats stats = call.storage.find<SceneStats>(owner).value_or(SceneStats());
    // Drops the oldest event when the list is full, so it holds the latest 200.
    if (stats.list.size() >= MOST_SCENE_EVENTS) stats.list.erase(stats.list.begin());
    stats.list.push_back(event);
    call.storage.save(owner, stats);
}

constexpr Endpoint ENDPOINTS[] = {
    {"procedure/report.php", report, "", false},
    {"recordRemoteLog.php", recordRemoteLog, "", false},
};

}

extern const Feature REPORTS{.endpoints = ENDPOINTS};

}
