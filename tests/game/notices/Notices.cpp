/*
 * Plays through the login gifts and the announcements as a player meets them, with the clock moved
 * by hand. Reader starts the game with notices switched on, and comeBackAfter turns a stretch of
 * time into a new login. On a new day the gift calendar comes first and is claimed before the
 * announcements are looked for. Gifts are checked by what the server holds, announcements by what
 * is on screen.
 */
#include "Play.h"
#include "game/features/notices/NoticePopupWindowMediator.h"
#include "game/lib/GameJSON.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/UserActionProxy.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"

#include <set>

namespace {

constexpr int GOLD = 6, BILL = 12, NOTICE_READ = 117;
constexpr double DAY = 24 * 60 * 60;
const std::string CLAIM = "NoticePopup/flButton2", PAGE = "NoticePopup/FW_Notice_slot";

struct Reader : Play {
    explicit Reader(const std::string& plan = R"({"level": 3})")
        : Play(plan, WITH_NOTICES) {}
    // The clock has to move before the login, which decides by the day what to show. The wait
    // gives the window time to appear.
    void comeBackAfter(double seconds) {
        clock.advance(seconds);
        login();
        wait(2);
    }
};

TEST(NoticePopup, GiftsGrowDayByDayComeOnceADayAndBeginAgainAfterAGap) {
    Reader play;
    // Each pair is the days since the last visit and the gift expected. Coming back after 2 days
    // misses one, so the row starts again at 100.
    for (const auto& [days, gift] : {std::pair{0, 100}, {1, 200}, {1, 300}, {2, 100}}) {
        play.comeBackAfter(days * DAY);
        const auto before = play.serverItems(GOLD);
        play.run("tap " + CLAIM, "wait 2", "farm");
        // Asks the server directly for a second gift on the same day, which it has to refuse
        // whatever the window would allow.
        EXPECT_FALSE(play.ask({"loginReward.php", {{"userId", game::PLAYER}}}).ok());
        EXPECT_EQ(play.serverItems(GOLD), before + gift);
        play.run("farm");
    }
}

TEST(NoticePopup, ACalendarThatLiesOpenPastMidnightGivesWhatItShows) {
    Reader play;
    play.comeBackAfter(0);
    play.run("tap " + CLAIM, "wait 2", "farm");
    play.comeBackAfter(DAY);
    const auto before = play.serverItems(GOLD);
    // Midnight passes while the second day's gift of 200 is on screen, and that is what the tap
    // still gives.
    play.clock.advance(DAY);
    play.run("tap " + CLAIM, "wait 2", "farm");
    EXPECT_EQ(play.serverItems(GOLD), before + 200);
    play.comeBackAfter(0);
    play.run("tap " + CLAIM, "wait 2", "farm");
    // The late claim didn't use up the new day: its own gift of 300 comes on top, 200 + 300 = 500.
    EXPECT_EQ(play.serverItems(GOLD), before + 500);
}

TEST(NoticePopup, AnnouncementsOpenByThemselvesOnceADayWithAnotherPageFirst) {
    Reader play;
    std::set<common::Id> first;
    for (const bool isNewDay : {true, true, false}) {
        play.comeBackAfter(isNewDay ? DAY : 0);
        if (isNewDay) play.run("tap " + CLAIM, "wait 2");
        EXPECT_EQ(play.driver.sees(PAGE), isNewDay);
        first.insert(play.use<game::NoticeInfoListProxy>().getNoticeList().at(0).id);
        play.run("farm");
    }
    // The two days began with different pages, and the third login, on the same day as the second,
    // brought no further one.
    EXPECT_EQ(first.size(), 2);
    play.run("menu option", "wait 1", "tap OptionWindowUI/flButton1", "wait 1");
    EXPECT_TRUE(play.driver.sees(PAGE));
    play.run("farm");

    // New announcements don't wait for the next day.
    const auto& files = play.use<game::GameJSON>();
    auto read = files.loadTable<game::NoticeCheck>("noticesread.dat").value();
    // Makes the saved record of what was read differ from the current announcements, as it would
    // if new ones had come.
    read.notice = {"{}"};
    files.saveTable("noticesread.dat", read);
    play.comeBackAfter(0);
    play.run("farm until " + PAGE, "farm");

    // When a link leads away from the login that would have shown them, the announcements wait at home.
    play.clock.advance(DAY);
    play.use<game::LoadOwnerDataCmd>().run();
    play.run("visit koharu", "wait 5", "menu home", "farm until " + PAGE);
}

// Announcements come from level 2 on, which a new player reaches within minutes.
TEST(NoticePopup, ANewPlayerReadsThemOnTheFirstDay) {
    Reader play(R"({"level": 1, "items": [[7, 999]]})");
    play.comeBackAfter(0);
    play.run("farm until " + PAGE);
}

TEST(NoticePopup, TheOptionsHaveTheirButtonOnceThereIsSomethingToRead) {
    for (const int level : {1, 2}) {
        Reader play(R"({"level": )" + std::to_string(level) + "}");
        play.run("farm", "menu option", "wait 1");
        EXPECT_EQ(play.driver.sees("OptionWindowUI/flButton1"), level == 2);
    }
}

TEST(NoticePopup, BillsComeWithAWarningOnTheirOwnDay) {
    Reader play;
    // Index 1 is the second day of the calendar, so the first login brings no bills and the second
    // does.
    play.use<game::EnvironmentData>().settings.dailyReward[1].reward.itemId = BILL;
    for (const bool isBillDay : {false, true}) {
        play.comeBackAfter(DAY);
        play.run("tap " + CLAIM, "wait 2");
        EXPECT_EQ(play.driver.sees("MessageBoxUI/type1"), isBillDay);
        play.run("farm");
    }
}

TEST(NoticePopup, TheShopOpensTheCandyPageWhoseLinksRunFromTheBottomUp) {
    Reader play;
    const std::vector<std::string> links = {"https://a.example/1", "https://a.example/2",
                                            "https://a.example/3"};
    std::vector<std::string> opened;
    play.app.browser().showInstead("https://a.example",
                                   [&](const std::string& url) { opened.push_back(url); });
    // The candy page is second in order, so the shop can't just open the first one.
    play.use<game::NoticeInfoListProxy>().update(
        {{.id = 1, .order = 2, .type = "candy", .url = links}, {.id = 2, .order = 1}});
    play.run("link ui://shop/cash", "wait 1", "tap MainUI/fw_event_btn", "wait 1");

    const auto page = play.use<game::NoticePopupWindowMediator>().layout().getComponent("FW_Notice_slot");
    // Heights are measured from the bottom of the page, so the lowest tap has to open the first
    // link.
    for (const float share : {0.1f, 0.5f, 0.9f})
        play.driver.tap(page->toWorld({page->size().width / 2, page->size().height * share}));
    play.wait(2);
    EXPECT_EQ(opened, links);
    // Each opened link counts as one reading.
    EXPECT_EQ(play.use<game::UserActionProxy>().getActionNum(NOTICE_READ), 3);
}

}
