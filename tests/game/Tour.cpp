/*
 * Plays each chapter of the tour as a test of its own and turns each logged line into a failure,
 * unless it begins like one of the expected ones.
 */
#include "app/Tour.h"

#include "Play.h"
#include "common/Log.h"

#include <algorithm>

class Tour : public testing::TestWithParam<std::filesystem::path> {
    // The sink is global and would go on reporting failures in later tests.
    void TearDown() override { common::setLogSink({}); }
};

TEST_P(Tour, ReachesEveryScreenAndMissesNoPictureSoundOrText) {
    common::setLogSink([](std::string_view line) {
        // One chapter cuts the network, and one casts a spell that may fail.
        constexpr std::string_view EXPECTED[] = {"Network Request", "NetworkError", "ServiceUnavailable",
                                                 "combination failed"};
        if (std::ranges::none_of(EXPECTED, [&](auto start) { return line.starts_with(start); }))
            ADD_FAILURE() << line;
    });
    // Started after the sink is set, so complaints during the start count too.
    Launch game;
    game.driver.setShotFolder(game.folder);
    EXPECT_EQ(game.driver.follow(GetParam()), 0);
}

INSTANTIATE_TEST_SUITE_P(Chapters, Tour, testing::ValuesIn(app::chaptersOf("assets/tour.txt")),
                         [](const auto& chapter) {
                             std::string name = chapter.param.stem();
                             // Test names can't contain hyphens: "a-b" becomes "ab".
                             std::erase(name, '-');
                             return name;
                         });
