/*
 * Keeps a running score for a user that lapses by itself: reading compares the stored end with the
 * clock, so nothing has to reset it. Adding reads first, so an old week's points count as 0, then
 * saves the sum with the next Monday as its end.
 */
#include "server/model/WeeklyScore.h"

#include "server/core/Calendar.h"

namespace server {
namespace {

struct ScoreRecord {
    int score = 0;
    std::int64_t endsAt = 0; // the Monday after it was earned

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::score>("score"), member<&R::endsAt>("endsAt")};
};

}

template <> struct Shelf<ScoreRecord> {
    static constexpr std::string_view KIND = "weeklyScore";
    static Id key(const ScoreRecord&) { return {}; }
};

WeeklyScore weeklyScoreOf(Call& call, const Id& userId) {
    const auto stored = call.storage.find<ScoreRecord>(userId);
    // The end itself is already the new week: at exactly endsAt the score reads 0.
    return {stored && call.now() < stored->endsAt ? stored->score : 0,
            static_cast<int>(nextMonday(call.now()) - call.now())};
}

void addFriendScore(Call& call, const Id& userId, int points) {
    WeeklyScore week = weeklyScoreOf(call, userId);
    week.score += points;
    // Now plus the seconds left is that Monday again: with 600 left, the record ends at now + 600.
    call.storage.save(userId, ScoreRecord{week.score, call.now() + week.remainTime});
    if (userId == call.player) call.answer.set("weeklyFriendScore", week);
}

}
