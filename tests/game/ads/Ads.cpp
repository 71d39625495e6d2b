/*
 * Follows a video ad from the ticket on the farm to its reward, and checks what happens when it is
 * closed, fails or is reported falsely. Viewer starts a video by taps and remembers the view, so
 * that expectTheFarmBack() can compare it afterwards. The last two tests skip the screens and send
 * the requests themselves, to see what the server pays for.
 */
#include "Play.h"
#include "common/Receipts.h"
#include "common/records/Item.h"
#include "engine/Files.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/ui/MessageBox.h"
#include "lanholm/AdsManager.h"
#include "lanholm/farm/FarmFacade.h"
#include "server/Server.h"

using namespace game;
using namespace common::ItemType;

namespace {

constexpr int CLOVER = 11;

struct Viewer : Play {
    // The stocks in this plan start at zero, so rewards() can tell a payment by a count above
    // zero.
    Viewer()
        : Play(R"({"level": 10, "farm": {"farmSize": 10}, "items": [[6, 0], [8, 0]]})") {}

    void startVideo() {
        const engine::NodePtr map = app.farm().getGameObjectLayer();
        map->setPosition(map->position() + engine::Point{0, 120}); // the ticket lies below the farm
        // Taken after the map was moved, as this is the view that has to come back.
        seen = use<ZoomLayerControl>().getViewCenter();
        // Ends as soon as the video can be closed; whether it is watched or closed is up to the
        // test.
        run("until adTicket", "tap adTicket", "wait 1", "tap AdsUI/viewads_btn", "wait 1",
            "tap MessageBoxUI/FW_MessageBox_ok", "until video_close");
    }
    bool hasTicket() { return app.farm().getGameZoomLayer()->findChild("adTicket") != nullptr; }
    // Counts how many kinds of reward came in, from 0 to 3, not how much of each.
    int rewards() { return (serverItems(CLOVER) > 0) + (serverItems(MONEY) > 0) + (serverItems(CASH) > 0); }
    void expectTheFarmBack() {
        EXPECT_FALSE(driver.sees("adCover"));
        EXPECT_FALSE(driver.sees("adTicket"));
        EXPECT_NEAR(app.farm().getGameZoomLayer()->position().length(), 0, 0.01);
        EXPECT_NEAR(app.farm().getGameZoomLayer()->scaleX(), 0.6f, 0.01);
        EXPECT_LT((use<ZoomLayerControl>().getViewCenter() - seen).length(), 1);
    }

    engine::Point seen; // the middle of what the player saw before the video
};

}

TEST(Ads, AWatchedVideoPaysOnce) {
    Viewer play;
    play.startVideo();
    // Announced while the video covers the screen, where the window must not open.
    play.use<LevelUpWindowMediator>().announce();
    play.run("until MessageBoxUI/typeAdPresent", "wait 15");
    EXPECT_FALSE(play.driver.sees("LevelupWindowUI")); // not behind the cover
    EXPECT_EQ(play.rewards(), 1);
    EXPECT_EQ(play.app.ads().countToday(), 1);
    play.expectTheFarmBack();
    // The count belongs to a day, so it is back at zero a day later.
    play.clock.advance(24 * 3600);
    EXPECT_EQ(play.app.ads().countToday(), 0);
}

TEST(Ads, TheFifthVideoOfADayIsTheLast) {
    Viewer play;
    const std::string today = common::dateText(play.clock.seconds()).substr(0, 10);
    // Four are already counted, so the video that follows is the fifth.
    play.engine.files().write("videos-today.json", R"({"count": 4, "day": ")" + today + "\"}");
    play.startVideo();
    play.run("until MessageBoxUI/typeAdPresent", "wait 1");
    play.clock.advance(9 * 3600); // longer than the pause between two tickets
    play.wait(3);
    EXPECT_FALSE(play.hasTicket());
}

TEST(Ads, TheTicketStaysAtHome) {
    Viewer play;
    play.until([&] { return play.hasTicket(); });
    play.use<NpcFarmVisitCmd>().run(-1);
    play.wait(15);
    EXPECT_FALSE(play.hasTicket());
    play.login();
    // until() gives up after a minute, so the ticket has to be back within that time.
    play.until([&] { return play.hasTicket(); }); // without the pause of hours
}

TEST(Ads, AClosedVideoPaysNothing) {
    Viewer play;
    play.startVideo();
    play.use<LevelUpWindowMediator>().announce();
    play.run("tap video_close", "until MessageBoxUI/FW_MessageBox_confirm",
             "tap MessageBoxUI/FW_MessageBox_confirm", "until LevelupWindowUI");
    EXPECT_EQ(play.rewards(), 0);
    play.expectTheFarmBack(); // before the level is celebrated
}

TEST(Ads, AFailureAfterTheVideoUncoversTheErrorBox) {
    Viewer play;
    play.startVideo();
    // Set only once the video runs, so the requests that led there still succeed and the ones
    // after it fail.
    play.server.setFaults({.status = 500});
    play.run("wait 14");
    play.expectTheFarmBack();
    play.server.setFaults({});
    play.run("tap MessageBoxUI/FW_MessageBox_confirm");
}

TEST(Ads, TheGameCannotReportAViewItself) {
    Viewer play;
    const auto key = play.ask({"generateAdKey.php", {{"userId", PLAYER}}}).get<std::string>("adKey");
    EXPECT_FALSE(
        play.ask({"reportAdView.php", {{"userId", PLAYER}, {"viewId", "a"}, {"signature", ""}}}).ok());
    // The request itself is answered well, but no valid report came before it, so the next line
    // finds nothing paid.
    EXPECT_TRUE(play.ask({"completeVungleAd.php", {{"userId", PLAYER}, {"adKey", key}}}).ok());
    EXPECT_EQ(play.rewards(), 0);
}

// Whatever the game's own count says.
TEST(Ads, TheServerPaysForFiveFreshViewsADay) {
    Viewer play;
    const std::string viewer = play.account.userId.text();
    int paid = 0;
    // Seven rounds, each with its own key: the first is finished too late, the next five are paid
    // and the last is over the limit. The late one must not use up one of the five, or only four
    // would be paid.
    for (const std::string id : {"too late", "1", "2", "3", "4", "5", "too many"}) {
        const auto key = play.ask({"generateAdKey.php", {{"userId", PLAYER}}}).get<std::string>("adKey");
        // Signed with the server's own keys in the name of the video service, over the viewer and
        // the view, so each id needs a new signature.
        const auto report = common::Receipt::sign(play.server.keys(), common::Receipt::VIDEO_SERVICE,
                                                  common::viewText(viewer, id));
        const auto answer = play.ask(
            {"reportAdView.php", {{"userId", PLAYER}, {"viewId", id}, {"signature", report.signature}}});
        EXPECT_TRUE(answer.ok());
        // The report was accepted in time; it is the completion, 601 seconds later, that comes too
        // late.
        if (id == "too late") play.clock.advance(601);
        if (play.ask({"completeVungleAd.php", {{"userId", PLAYER}, {"adKey", key}}})["selectedReward"])
            ++paid;
    }
    EXPECT_EQ(paid, 5);
}
