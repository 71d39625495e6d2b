/*
 * Sends a player through friend-related journeys in the running game and checks the friend list,
 * the friend panel, the bar on a friend's farm, the diary and farm links. A test starts from a
 * plan of accounts, where the people around the player get ids from 501 upwards. It then acts by
 * taps, by menu words or directly through game commands, and lets game time pass before it reads
 * proxies or the screen. Some steps change the server behind the game's back, so what the game
 * still believes can differ from what the server holds.
 */
#include "Visitor.h"
#include "common/Refusals.h"
#include "engine/Files.h"
#include "engine/Touch.h"
#include "game/features/diary/DiaryPetActions.h"
#include "game/features/friends/FriendListPanelMediator.h"
#include "game/features/friends/FriendListUIHandler.h"
#include "game/hud/MainUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/BookmarkInfoListProxy.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/PopupWindowManager.h"

namespace {

using namespace game;

// Adds short ways to read the ranked friend list and the friend panel, and to feed the game a
// score answer as if the server had sent it. The panel's places count the NPC farms first, so the
// first friend stands at place npcs() and the second at npcs() + 1.
struct Friends : Visitor {
    using Visitor::Visitor;

    // "502:1 501:1": who stands where, with their rank.
    std::string order() {
        std::string text;
        // Keeps the list's own order, so a wrong sort shows up as well as a wrong rank. A friend
        // without a rank prints as 0, and an empty list gives an empty text.
        for (const FriendInfo& info : use<FriendInfoListProxy>().getInfoList())
            text += (text.empty() ? "" : " ") + info.userId.text() + ':' +
                    std::to_string(info.class_.value_or(0));
        return text;
    }
    // The rows go into the JSON array as they are, so several need commas between them. An empty
    // text makes a valid answer with no scores, which still passes through the same handling as a
    // full one.
    void takeScores(const std::string& rows) {
        use<DispatchResponseCmd>().run(
            *Answer::decode(R"({"state": "ok", "friendScoreList": [)" + rows + "]}"));
    }
    std::string bookmarkFile() { return "bookMark_" + account.userId.text() + ".dat"; }
    // Starts the game afresh while the server and the stored files keep their state, which is what
    // the bookmark tests rely on. Panels and proxies must be fetched again afterwards.
    void restart() {
        app.restartGame("main");
        run("wait 1", "farm", "wait 1");
    }

    int npcs() { return use<NpcFarmListProxy>().getTotalNpcFarmNum(); }
    Layout& panel() { return use<FriendListPanelMediator>().layout(); }
    // Holds what the current page shows, so places start again from 0 after a page is turned.
    const auto& slots() { return panel().getComponent("friendList_slot_bg")->children(); }
    std::string page() { return std::string(panel().getComponent("current_max_page_label")->text()); }
    // The point lies inside the slot and is turned into world coordinates at the moment of the
    // tap. A place beyond the current page throws instead of tapping somewhere else.
    void tapSlot(int place) { driver.tap(slots().at(static_cast<size_t>(place))->toWorld({27, 40})); }
    std::string bar() { return use<RightTopUIMediator>().layout().currentState(); }
};

// Ranks start again at 1 in each group. With 502 marked, the order becomes 502 with rank 1, then
// 503 with rank 1 and 501 with rank 2, although 502 has the lowest score.
TEST(FriendList, BookmarkedFriendsStandFirstAndEachGroupIsRankedByScore) {
    Friends play(Visitor::withFriends(3));
    // Id and score of 503 come as strings and must count as numbers: 120 beats 99 and 30, whereas
    // compared as text "120" would come last.
    play.takeScores(
        R"({"userId": 501, "score": 99}, {"userId": 502, "score": 30}, {"userId": "503", "score": "120"})");
    EXPECT_EQ(play.order(), "503:1 501:2 502:3");

    // The bookmark button belongs to a friend's farm, so the player has to travel there first.
    play.use<FriendListUIHandler>().gotoFriendFarmByUserId(502);
    play.arrive();
    play.run("tap LeftTopUI/bookMark_okBtn");
    EXPECT_TRUE(play.isTold("TXT_ADD_BOOKMARK"));
    EXPECT_EQ(play.order(), "502:1 503:1 501:2");
    play.run("tap LeftTopUI/bookMark_cancelBtn");
    EXPECT_TRUE(play.isTold("TXT_SUB_BOOKMARK"));
    EXPECT_EQ(play.order(), "503:1 501:2 502:3");
}

// Both counters start at 0, so the 5 helps and 1 feed at the end can't be left over from before
// the day changed. The clock moves by 86400 seconds, exactly one day.
TEST(FriendList, ANewDayBringsNewHelpsAndThefts) {
    Friends play(Visitor::withFriends(1));
    play.takeScores(R"({"userId": 501, "friendAp": {"help": 0, "feed": 0}})");
    play.run("clock 86400", "wait 3");
    const FriendInfo* info = play.use<FriendInfoListProxy>().getFriendInfoByUserId(501);
    EXPECT_EQ(info->friendAp->help, 5);
    EXPECT_EQ(info->friendAp->feed, 1);
}

TEST(FriendList, BookmarksOutliveARestartButNotTheFriendship) {
    Friends play(Visitor::withFriends(4));
    // 501 stays unmarked, so a lost mark would show in the order.
    for (const int id : {502, 503, 504}) play.use<BookmarkInfoListProxy>().addBookMarkList(id);
    // Scores that arrive while a login has emptied the list must not cost the marks.
    play.use<LoadOwnerDataCmd>().run();
    // Proves that the list is empty when the scores come. Otherwise the next step would not test
    // the dangerous moment.
    ASSERT_EQ(play.order(), "");
    play.takeScores("");
    play.arrive();

    // Ending a friendship takes the friend out of the list at once, and the others close up: 503
    // and 504 hold ranks 1 and 2 among the marked, 501 is first of the rest.
    play.outside.runAsyncCmd(RemoveSocialFriendCmd(502));
    play.wait(1);
    EXPECT_EQ(play.order(), "503:1 504:2 501:1");
    // Any friend whose state turns from accepted to something else has to leave the list, even if
    // the new state is a request.
    play.use<DispatchResponseCmd>().run(*Answer::decode(
        R"({"state": "ok", "updatedSocialFriends": [{"friendId": 501, "state": "request_recv"}]})"));
    EXPECT_EQ(play.order(), "503:1 504:2"); // 501 parted, and asks again
    play.ask(RemoveSocialFriendCmd(503));   // without the game learning of it
    play.restart();
    // 502 parted while the game watched and 503 behind its back. After the login neither may keep
    // a mark, so 504 is left alone.
    EXPECT_EQ(play.use<BookmarkInfoListProxy>().getInfoList(), std::set<Id>{504});
    // Ids in the file are separated by commas, so a single remaining id means no comma. This
    // checks that the stored file was cleaned up as well as the set in memory.
    EXPECT_EQ(play.engine.files().read(play.bookmarkFile())->find(','), std::string::npos);
}

TEST(FriendList, ADamagedBookmarkFileCountsAsMissing) {
    Friends play(Visitor::withFriends(2));
    // Three kinds of damage: text cut off in the middle, an object where a string belongs, and a
    // list with an empty and a non-numeric piece. The last one also names 502 properly, yet the
    // order expected below has no marked friend, so a half-readable file isn't used in part.
    for (const char* content :
         {R"({"friendId": "50)", R"({"friendId": {"1": 502}})", R"({"friendId": "502,,x"})"}) {
        play.engine.files().write(play.bookmarkFile(), content);
        play.takeScores("");
        EXPECT_EQ(play.order(), "501:1 502:2") << content;
    }
    // A damaged file must not block later saving: a new mark has to be written and found again
    // after the restart.
    play.use<BookmarkInfoListProxy>().addBookMarkList(502);
    play.restart();
    EXPECT_EQ(play.order(), "502:1 501:1");
}

// NPC farms and 8 friends share two pages. The second page holds as many entries as there are NPC
// farms, so the first holds 8. Going back from page 1 leads to page 2, and going on from page 2
// leads to page 1.
TEST(FriendPanel, PagesGoRoundAndASlotLeadsToItsFarm) {
    Friends play(Visitor::withFriends(8));
    play.run("menu friend", "wait 1");
    EXPECT_EQ(play.page(), "1 / 2");
    play.run("tap FriendListUI/prevFriendBtn");
    EXPECT_EQ(play.page(), "2 / 2");
    ASSERT_EQ(std::ssize(play.slots()), play.npcs());
    // The last place of the last page belongs to the last friend, 508.
    play.tapSlot(play.npcs() - 1);
    play.arrive();
    EXPECT_EQ(play.host(), 508);

    play.run("menu friend", "wait 1");
    // The panel opens again on the page where it was left, even after a journey.
    EXPECT_EQ(play.page(), "2 / 2");
    play.run("tap FriendListUI/nextFriendBtn");
    play.tapSlot(0);
    play.arrive();
    // The panel shows the NPC farms in the reverse of the proxy's order, so its first place leads
    // to the proxy's last entry.
    EXPECT_EQ(play.host(), play.use<NpcFarmListProxy>().getInfoList().back()->id);
    // An NPC's farm offers neither the present button nor the bar that friends' farms have.
    EXPECT_FALSE(play.use<MainUIMediator>().slotOf("present"));
    EXPECT_FALSE(play.driver.sees("RightTopUI"));
}

// While the panel is open, the score lifts 503 to the top and 502 drops out, which leaves 503 and
// 501. The second friend place must therefore lead to 501, not to the 502 that stood there when
// the panel opened.
TEST(FriendPanel, ASlotLeadsToWhomItShowsAlsoWhenTheListHasChangedBehindIt) {
    Friends play(Visitor::withFriends(3));
    play.run("menu friend", "wait 1");
    play.takeScores(R"({"userId": 503, "score": 99})");
    play.outside.runAsyncCmd(RemoveSocialFriendCmd(502));
    play.wait(1);
    ASSERT_EQ(play.order(), "503:1 501:2");
    play.tapSlot(play.npcs() + 1);
    play.arrive();
    EXPECT_EQ(play.host(), 501);
    // 501 is last in the new order, so the next friend is found by going round to 503.
    play.go("menu next");
    EXPECT_EQ(play.host(), 503);
}

// A place whose friend has changed ignores touches for a short while: still at 0.1 seconds after
// the change, no longer at 0.5. Without the pause, a tap aimed at 501 would send the player to
// 502.
TEST(FriendPanel, AQuickTapDoesNotReachAFriendWhomNewScoresHaveMoved) {
    Friends play(Visitor::withFriends(2));
    play.run("menu friend");
    // Looks the first friend's place up anew on each call, as the change of scores may rearrange
    // the slots.
    const auto isRefused = [&] {
        const engine::Point slot = play.slots().at(static_cast<size_t>(play.npcs()))->toWorld({27, 40});
        return play.engine.touches().ignores(slot);
    };
    EXPECT_FALSE(isRefused());
    play.takeScores(R"({"userId": 502, "score": 99})");
    play.wait(0.1);
    EXPECT_TRUE(isRefused());
    play.wait(0.4);
    EXPECT_FALSE(isRefused());
}

TEST(FriendPanel, NobodyLeavesWhileACommandRunsOrWithoutAFriend) {
    Friends play;
    play.run("menu friend", "wait 1");
    // The command stays unanswered for 2 seconds, long enough for the tap below to fall into it.
    play.outside.runAsyncCmd({"getFriendScoreList.php", {{"userId", PLAYER}}}, {.seconds = 2});
    play.tapSlot(0);
    EXPECT_TRUE(play.isTold("CANNOT_GO_UNTIL_FINISH_WORK"));
    EXPECT_EQ(play.host(), play.account.userId);
    play.wait(2);
    // The same tap as before now succeeds, so it was the running command that held the player
    // back.
    play.tapSlot(0);
    play.arrive();
    // There are NPC farms to see but no friends, and going on to the next friend doesn't fall back
    // on an NPC.
    play.run("menu next");
    EXPECT_TRUE(play.isTold("ERROR_CANNOT_VISIT_NO_HAVE_FRIEND"));
    play.use<FriendListUIHandler>().gotoFriendFarmByUserId(play.account.userId);
    EXPECT_TRUE(play.isTold("ERROR_CANNOT_VISIT_MY_FARM_1"));
}

// 501 to 503 are friends and 504 is a stranger. The journey starts on an NPC's farm, which gives
// no place in the friend list to go on from.
TEST(FriendPanel, NextFriendGoesOnFromTheLastVisitAndRound) {
    Friends play(
        R"({"others": [{"link": "accept"}, {"link": "accept"}, {"link": "accept"}, {"link": "none"}]})");
    play.go("link ui://friendlist/npc02");
    // A visitedById of 0 means no visit in between. After the NPC the first friend is next; after
    // 502 comes 503; from 503 it goes round to 501, then on to 502. The stranger 504 has no place
    // in the list, so the count begins again at 501.
    const struct {
        int visitedById, next;
    } steps[] = {{0, 501}, {502, 503}, {0, 501}, {0, 502}, {504, 501}};
    for (const auto& [visitedById, next] : steps) {
        if (visitedById) play.use<FriendListUIHandler>().gotoFriendFarmByUserId(visitedById);
        play.arrive();
        play.go("menu next");
        EXPECT_EQ(play.host(), next);
        EXPECT_TRUE(play.driver.sees("RightTopUI/help_num"));
    }
}

// Follows the bar through its states with three people: a stranger who is asked, someone whose
// request is accepted, and someone whose request has vanished before it can be accepted.
TEST(FriendBar, AsksForAndAcceptsFriendship) {
    Friends play(R"({"others": [{"user": {"externalId": "stranger"}},
                                {"link": "request_recv", "user": {"externalId": "asker"}},
                                {"link": "request_recv", "user": {"externalId": "fickle"}}]})");
    play.go("visit stranger");
    EXPECT_EQ(play.host(), 501);
    // A bookmark needs a friendship, so the button is missing here and appears once the asker
    // below has been accepted.
    EXPECT_FALSE(play.driver.sees("LeftTopUI/bookMark_okBtn"));
    EXPECT_EQ(play.use<RightTopUIMediator>().layout().getComponent("help_num")->text(),
              std::to_string(play.use<FriendApProxy>()->help));
    play.run("menu present", "wait 1");
    EXPECT_FALSE(play.driver.sees("RightTopUI/request_friend")); // it would lie over the close button
    play.run("tap PresentPopupUI/presentWindow_exit_btn", "wait 1");
    play.run("tap RightTopUI/request_friend", "wait 1");
    EXPECT_EQ(play.bar(), "friendUInoneAccept");

    play.go("visit asker");
    EXPECT_EQ(play.bar(), "friendUIRecvRequest");
    // The same button that asks a stranger accepts a request when one is waiting.
    play.run("tap RightTopUI/request_friend", "wait 1");
    EXPECT_EQ(play.bar(), "friendUI");
    EXPECT_TRUE(play.driver.sees("LeftTopUI/bookMark_okBtn"));
    EXPECT_EQ(play.order(), "502:1");

    play.go("visit fickle");
    ASSERT_TRUE(play.ask(RejectSocialFriendCmd(503)).ok()); // the request is gone
    // The game still shows the request, and the attempt to accept it is what makes the bar fall
    // back to the state for strangers.
    play.run("tap RightTopUI/request_friend", "wait 1");
    EXPECT_EQ(play.bar(), "friendUInotFriend");
}

TEST(FriendVisit, TheDiaryNamesTheFriendWhoHasOurSheepAndLeadsToIt) {
    Friends play(R"({"pets": [{"adult": true, "currentUserId": 502}],
                     "others": [{"link": "accept"}, {"link": "accept", "user": {"name": "Hanna"}},
                                {"link": "accept"}]})");
    play.run("link ui://diary", "wait 1");
    EXPECT_TRUE(play.shows("Hanna"));
    play.go("tap MainUI/FW_diary_mySheepList#-1/seeSheepBtn");
    EXPECT_EQ(play.host(), 502);
    // The journey from the diary counts as a visit in the friend list too, so the next friend
    // after 502 is 503.
    play.use<FriendListUIHandler>().onNextFriend();
    play.arrive();
    EXPECT_EQ(play.host(), 503);

    // The sheep goes home while the diary still names Hanna.
    const common::PetRecord away = *play.use<OwnerPetListProxy>().getPet(0);
    // The copy taken before this still says that the sheep is with 502, as an open diary would.
    // The journey goes there all the same, and the player learns on arrival that the sheep has
    // left.
    play.ask({"returnPet.php", {{"actorUserId", PLAYER}, {"userId", PLAYER}, {"farmId", 1}, {"petId", 0}}});
    play.use<DiaryPetActions>().goToSee(away);
    play.arrive();
    const std::string wentHome = play.use<LocalizeManager>().getErrorString(common::PET_WENT_HOME);
    EXPECT_TRUE(play.shows(wentHome));
    play.run("tap MessageBoxUI/FW_MessageBox_confirm");

    // Whoever didn't get to Hanna at all hears nothing of it on the next farm.
    play.go("menu home");
    // With the account gone, the journey to 502 fails and ends at home after the message. The
    // notice about the sheep was waiting for that arrival and must be dropped, or it would pop up
    // on the farm of 501.
    play.run("server account 502 unregister 1", "wait 2");
    play.use<DiaryPetActions>().goToSee(away);
    play.run("until MessageBoxUI", "wait 1", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    ASSERT_EQ(play.host(), play.account.userId);
    play.use<FriendListUIHandler>().gotoFriendFarmByUserId(501);
    play.arrive();
    EXPECT_EQ(play.host(), 501);
    EXPECT_FALSE(play.shows(wentHome));
}

// The link arrives while the player's own data is still loading. It must neither get lost nor
// disturb the loading, which the way back home confirms.
TEST(FarmLink, WaitsUntilTheOwnFarmHasLoaded) {
    Friends play(R"({"others": [{"user": {"externalId": "stranger"}}]})");
    play.use<LoadOwnerDataCmd>().run();
    play.go("visit stranger");
    EXPECT_EQ(play.host(), 501);
    play.go("menu home");
    EXPECT_EQ(play.host(), play.account.userId);
}

TEST(FarmLink, ClosesWhatThePlayerHasOpened) {
    // The last tap of each row leaves something open above the farm: a purchase, a training
    // screen, a story or a window reached from a sheep's details.
    const std::vector<std::string> CASES[] = {
        {"menu shop", "tap MainUI/FW_shopListBase#0", "tap ShopDetailList/FW_shop_petList#0",
         "tap BuyPriceListUI/FW_ShopPopup_buyBtn"},
        {"menu battle", "tap MainUI/cb_training_btn1"},
        {"link ui://diary", "tap MainUI/flinst345",
         "tap MainUI/fw_diary_eventScene_ReviewList#-1/FW_settingList_on_btn"},
        {"link ui://diary", "tap MainUI/FW_diary_mySheepList#-1/seeSheepBtn",
         "tap PetStateInfoPopupUI/codi_btn"},
        {"link ui://diary", "tap MainUI/FW_diary_mySheepList#-1/seeSheepBtn",
         "tap PetStateInfoPopupUI/viewcrops_btn"},
    };
    Friends play(VETERAN);
    for (const auto& taps : CASES) {
        SCOPED_TRACE(taps.back());
        for (const std::string& tap : taps) play.run(tap, "wait 2");
        // Without this a failed tap would leave the farm bare from the start, and the check after
        // the visit would prove nothing.
        ASSERT_FALSE(play.use<PopupWindowManager>().isFarmBare());
        play.go("visit koharu");
        EXPECT_NE(play.host(), play.account.userId);
        EXPECT_TRUE(play.use<PopupWindowManager>().isFarmBare()) << play.driver.dump();
        // The cases share one game, so the player has to be home again before the next one opens
        // its windows.
        play.go("menu home");
    }
}

// The farm has been loaded anew behind it, after a lost connection.
TEST(FarmLink, ClosesAStoryThatIsToldAgain) {
    Friends play(VETERAN);
    play.run("link ui://diary", "wait 1", "tap MainUI/flinst345", "wait 1",
             "tap MainUI/fw_diary_eventScene_ReviewList#-1/FW_settingList_on_btn",
             "until EffectPopup/nextButton", "network off");
    // With the network off, this command can't be answered, which brings up the message box that
    // the story is interrupted by.
    play.outside.runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
    // The link comes while the message still stands. The network is back before the message is
    // confirmed, since confirming loads the farm again; the long wait covers that and the journey.
    play.run("until MessageBoxUI", "wait 1", "network on", "visit koharu",
             "tap MessageBoxUI/FW_MessageBox_confirm", "wait 8");
    EXPECT_NE(play.host(), play.account.userId);
    EXPECT_TRUE(play.use<PopupWindowManager>().isFarmBare()) << play.driver.dump();
}

TEST(FarmLink, WaitsForTheAnswerToACommandAndForAnotherVisit) {
    Friends play(R"({"items": [[6, 5000]],
                     "others": [{"user": {"externalId": "stranger"}}, {"link": "accept"}]})");
    const std::function<void()> COMMANDS[] = {
        [&] { play.outside.runAsyncCmd({"getPostboxList.php", {{"userId", PLAYER}}}); },
        [&] { play.use<BuyPetCmd>().run(1, "あお"); },
    };
    // The answer takes 2 seconds. After 1 second the visit must not have begun loading, and once
    // the answer is in, it goes ahead without being asked again.
    for (const auto& begin : COMMANDS) {
        play.run("network late 2");
        begin();
        play.run("visit stranger", "wait 1");
        EXPECT_FALSE(play.use<LoadFriendDataCmd>().running());
        play.run("network late 0", "wait 2");
        play.arrive();
        EXPECT_EQ(play.host(), 501);
        play.go("menu home");
    }
    // The sheep bought in the second round is counted, so the waiting visit didn't cost the player
    // the purchase.
    EXPECT_EQ(play.use<OwnerPetListProxy>().getTotalPetCount(), 2);

    // The link follows while the journey to 502 is still under way, and the later wish decides
    // where the player ends up.
    play.use<FriendListUIHandler>().gotoFriendFarmByUserId(502);
    play.run("visit stranger", "wait 8");
    EXPECT_EQ(play.host(), 501);
}

}
