#include "Play.h"

namespace {

constexpr int GOLD = 6;
constexpr double DAY = 24 * 60 * 60;
const std::string CLAIM = "NoticePopup/flButton2", PAGE = "NoticePopup/FW_Notice_slot";

struct Reader : Play {
    Reader()
        : Play(R"({"level": 3})", WITH_NOTICES) {}
    void comeBackAfter(double seconds) {
        clock.advance(seconds);
        login();
        wait(2);
    }
};

TEST(NoticePopup, GiftsGrowDayByDayComeOnceADayAndBeginAgainAfterAGap) {
    Reader play;
    for (const auto& [days, gift] : {std::pair{0, 100}, {1, 200}, {1, 300}, {2, 100}}) {
        play.comeBackAfter(days * DAY);
        const auto before = play.serverItems(GOLD);
        play.run("tap " + CLAIM, "wait 2", "tap NoticePopup/FW_QVNButton1");
        EXPECT_FALSE(play.ask({"loginReward.php", {{"userId", game::PLAYER}}}).ok());
        EXPECT_EQ(play.serverItems(GOLD), before + gift);
        play.run("farm");
    }
}

TEST(NoticePopup, TheTickHidesThemUntilTomorrow) {
    Reader play;
    play.comeBackAfter(0);
    play.run("tap " + CLAIM, "wait 2", "tap NoticePopup/flButton1", "tap NoticePopup/FW_QVNButton1");
    play.comeBackAfter(0);
    EXPECT_FALSE(play.driver.sees(CLAIM));
    EXPECT_FALSE(play.driver.sees(PAGE));
    play.comeBackAfter(DAY);
    play.run("tap " + CLAIM, "wait 2");
    EXPECT_TRUE(play.driver.sees(PAGE));
}

}
