/*
 * Steps a scheduler by hand and checks when callbacks run and how much time each is told has
 * passed.
 */
#include "engine/Scheduler.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Scheduler, CallsInTimeAndOnceAFrame) {
    Engine engine{{.headless = true}};
    Scheduler scheduler;
    std::vector<float> second, often, itself;
    scheduler.add([&](float s) { second.push_back(s); }, 1);
    scheduler.add([&](float s) { often.push_back(s); }, 0);
    Scheduler::Id id = 0;
    id = scheduler.add(
        [&](float s) {
            itself.push_back(s);
            scheduler.stop(id);
            id = scheduler.add([&](float again) { itself.push_back(again); }, 0.5f);
        },
        0.25f);
    for (int i = 0; i < 10; ++i) scheduler.step(0.375f); // 3.75 seconds
    // The one-second call is due at 1, 2 and 3 seconds but waits for the steps that end at 1.125,
    // 2.25 and 3. Lateness isn't added to the next wait, so the last gap is 0.75.
    EXPECT_EQ(second, (std::vector<float>{1.125f, 1.125f, 0.75f}));
    EXPECT_EQ(often.size(), 10u);
    EXPECT_EQ(itself.front(), 0.375f);
    EXPECT_EQ(itself.size(), 1 + 6u);

    scheduler.step(60); // a long sleep is one call
    EXPECT_EQ(second.size(), 4u);
}
