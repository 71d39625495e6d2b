/*
 * A time before the last try permits a new one and starts the wait afresh.
 */
#include "game/model/RetryBackoff.h"

TEST(RetryBackoff, DoesNotWaitForAClockThatWasSetBack) {
    game::RetryBackoff<int> backoff;
    EXPECT_TRUE(backoff.shouldTry(1, 90'000));
    EXPECT_FALSE(backoff.shouldTry(1, 90'001));
    EXPECT_TRUE(backoff.shouldTry(1, 3'600));
    EXPECT_FALSE(backoff.shouldTry(1, 3'601));
}
