#include "app/Tour.h"

#include "Play.h"
#include "common/Log.h"

class Tour : public testing::TestWithParam<std::filesystem::path> {
    void TearDown() override { common::setLogSink({}); }
};

TEST_P(Tour, ReachesEveryScreenAndMissesNoPictureSoundOrText) {
    common::setLogSink([](std::string_view line) {
        if (!line.starts_with("Network Request")) ADD_FAILURE() << line;
    });
    Launch game;
    game.driver.setShotFolder(game.folder);
    EXPECT_EQ(game.driver.follow(GetParam()), 0);
}

INSTANTIATE_TEST_SUITE_P(Chapters, Tour, testing::ValuesIn(app::chaptersOf("assets/tour.txt")),
                         [](const auto& chapter) {
                             std::string name = chapter.param.stem();
                             std::erase(name, '-');
                             return name;
                         });
