#include "server/core/Calendar.h"

#include <gtest/gtest.h>

// In central Europe. A run of daily gifts depends on it.
TEST(Calendar, YesterdayIsTheDayBeforeAlsoWhenTheClocksChange) {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    for (const auto& [now, yesterday] : {std::pair(1'792'967'400, "2026-10-24"),  // 23:30, a day of 25 hours
                                         std::pair(1'774'823'400, "2026-03-29"),  // 0:30 after one of 23
                                         std::pair(1'772'323'200, "2026-02-28")}) // the first of a month
        EXPECT_EQ(server::yesterdayText(now), yesterday);
    unsetenv("TZ");
    tzset();
}
