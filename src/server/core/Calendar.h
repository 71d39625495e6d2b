#pragma once
#include "common/Clock.h"

#include <cstdint>
#include <ctime>

namespace server {

// Days since 1970 in local time: a new one begins at midnight.
inline int dayOf(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm parts{};
    localtime_r(&time, &parts);
    return static_cast<int>((seconds + parts.tm_gmtoff) / 86400);
}

// A new week begins on Monday; day 0 was a Thursday.
constexpr int weekOfDay(int day) { return (day + 3) / 7; }

inline std::int64_t nextMonday(std::time_t now) {
    std::tm day{};
    localtime_r(&now, &day);
    day.tm_mday += 7 - (day.tm_wday + 6) % 7;
    day.tm_hour = day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::mktime(&day);
}

// "YYYY-MM-DD" in local time: most daily limits are stored with it.
inline std::string dayText(std::int64_t seconds) {
    return common::dateText(seconds).substr(0, std::size("YYYY-MM-DD") - 1);
}

// The dayText of the day before. Not all days have 24 hours.
inline std::string yesterdayText(std::time_t now) {
    std::tm day{};
    localtime_r(&now, &day);
    --day.tm_mday;
    day.tm_hour = 12;
    day.tm_isdst = -1;
    return dayText(std::mktime(&day));
}

}
