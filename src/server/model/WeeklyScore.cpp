#include "server/model/WeeklyScore.h"

#include <ctime>

namespace server {
namespace {

struct ScoreRecord {
    int score = 0;
    std::int64_t endsAt = 0; // the Monday after it was earned

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::score>("score"), member<&R::endsAt>("endsAt")};
};

std::int64_t nextMonday(std::time_t now) {
    std::tm day{};
    localtime_r(&now, &day);
    day.tm_mday += 7 - (day.tm_wday + 6) % 7;
    day.tm_hour = day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::mktime(&day);
}

}

template <> struct Shelf<ScoreRecord> {
    static constexpr std::string_view KIND = "weeklyScore";
    static Id key(const ScoreRecord&) { return {}; }
};

WeeklyScore weeklyScoreOf(Call& call, const Id& userId) {
    const auto stored = call.storage.find<ScoreRecord>(userId);
    return {stored && call.now() < stored->endsAt ? stored->score : 0,
            static_cast<int>(nextMonday(call.now()) - call.now())};
}

void addFriendScore(Call& call, const Id& userId, int points) {
    WeeklyScore week = weeklyScoreOf(call, userId);
    week.score += points;
    call.storage.save(userId, ScoreRecord{week.score, call.now() + week.remainTime});
    if (userId == call.player) call.answer.set("weeklyFriendScore", week);
}

}
