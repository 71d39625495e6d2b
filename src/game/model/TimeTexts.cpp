/*
 * Turns seconds and the server's time texts into what the screens show. Time texts are either cut
 * into pieces as written, which needs no calendar, or converted to epoch seconds to reckon an age.
 * Ages share hoursAgo for minutes and hours, and each caller decides what follows after a day. The
 * remaining times of fields and buildings are a duration minus the seconds passed, formatted by
 * getTimeFormatBySec.
 */
#include "game/model/TimeTexts.h"

#include "common/Saturate.h"
#include "common/records/types/Deco.h"
#include "common/rules/Farms.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"

#include <cstdio>
#include <ctime>

namespace game {

namespace {

constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

}

std::string TimeTexts::getTimeFormatBySec(int seconds, Mode mode) const {
    if (mode == Mode::UNITS) return use<LocalizeManager>().getTimeFormatBySec(seconds);
    // Negative seconds count as 0 and whole days are dropped: 90061 seconds, a day and 3661
    // seconds, become "01:01:01".
    const int rest = std::max(seconds, 0) % DAY;
    char text[40];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", rest / HOUR, rest % HOUR / MINUTE, rest % MINUTE);
    return text;
}

TimeTexts::TimeTable TimeTexts::getTimeTableWithTimeString(std::string_view timeText) {
    constexpr std::string_view SEPARATORS = "- :";
    const auto next = [&] {
        // When only separators or nothing is left, the search returns npos; the limit to size()
        // then empties the text, and this piece and later ones come out empty.
        timeText.remove_prefix(std::min(timeText.find_first_not_of(SEPARATORS), timeText.size()));
        const std::string piece(timeText.substr(0, timeText.find_first_of(SEPARATORS)));
        timeText.remove_prefix(piece.size());
        return piece;
    };
    // Each call uses up a piece, so their order matters. A braced list is evaluated from left to
    // right, which an ordinary function call would not promise.
    return {next(), next(), next(), next(), next(), next()};
}

std::string TimeTexts::getTimeFormatWithTimeString(std::string_view timeText) {
    const TimeTable time = getTimeTableWithTimeString(timeText);
    return time.year + '-' + time.month + '-' + time.day;
}

int64_t TimeTexts::strtotime(const std::string& timeText) {
    std::tm time{};
    if (!strptime(timeText.c_str(), "%Y-%m-%d %H:%M:%S", &time)) return 0;
    time.tm_isdst = -1; // summer time as it was on that day
    return std::mktime(&time);
}

std::string TimeTexts::getGustbookTimeBySec(int64_t epochSeconds, std::string_view timeText) const {
    const int64_t now = use<GameTimer>().now();
    // Exactly 86400 seconds still show as 24 hours; the date begins a second later.
    // getLastLoginTimeBySec already says one day at that point.
    return epochSeconds < now - DAY ? getTimeFormatWithTimeString(timeText) : hoursAgo(now - epochSeconds);
}

int64_t TimeTexts::getLastLoginSec(const std::string& timeText) const {
    return use<GameTimer>().now() - strtotime(timeText);
}

std::string TimeTexts::getLastLoginTimeBySec(int64_t seconds) const {
    return seconds < DAY ? hoursAgo(seconds)
                         : use<LocalizeManager>().getString("TXT_GUESTBOOK_DAY", seconds / DAY);
}

// Under an hour in minutes, and never less than one.
std::string TimeTexts::hoursAgo(int64_t seconds) const {
    const auto& texts = use<LocalizeManager>();
    if (seconds >= HOUR) return texts.getString("TXT_GUESTBOOK_HOUR", seconds / HOUR);
    // 59 seconds give 0 and are raised to 1, as is a negative age from a time ahead of the game's
    // clock.
    return texts.getString("TXT_GUESTBOOK_MINUTE", std::max<int64_t>(seconds / MINUTE, 1));
}

std::string TimeTexts::getRemainTimeTextForPlantInfoPop(const common::FieldRecord& field) const {
    common::FieldRecord timed = field;
    timed.useItemId = {}; // a trap that slows a thief doesn't show in this time
    // A state without a duration counts as 0, which ends in "00:00:00" below.
    const int duration = stateDuration(timed, use<EnvironmentData>()).value_or(0);
    const int left = common::saturatedDifference(duration, field.passUpdatedAt);
    return left > 0 ? getTimeFormatBySec(left) : "00:00:00";
}

std::optional<std::string> TimeTexts::getRemainTimeTextForDecoInfoPop(const common::DecoRecord& deco) const {
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    if (!type || deco.state != common::DecoState::BUILDING) return std::nullopt;
    const int left = common::saturatedDifference(type->buildingDuration, deco.passStateUpdatedAt);
    // The record can still say BUILDING when the time is up. With a duration of 600, 600 seconds
    // passed still show a time of zero, and 601 show COMPLETE.
    return left >= 0 ? getTimeFormatBySec(left) : COMPLETE;
}

}
