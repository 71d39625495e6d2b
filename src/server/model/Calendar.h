#pragma once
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

}
