/*
 * Joins the UTC year, month, day, hour and three-minute slot into one string.
 */
#include "game/lib/patchStamp.h"

#include <ctime>

namespace game {

std::string patchStamp(int64_t seconds) {
    const std::time_t time = seconds;
    std::tm utc{};
    gmtime_r(&time, &utc);
    std::string stamp = std::to_string(utc.tm_year + 1900);
    // A 0 goes before each part whatever its length: 7 becomes 07, 12 becomes 012.
    for (const int part : {utc.tm_mon + 1, utc.tm_mday, utc.tm_hour, utc.tm_min / 3})
        stamp += '0' + std::to_string(part);
    return stamp;
}

}
