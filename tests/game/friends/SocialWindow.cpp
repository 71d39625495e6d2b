/*
 * Drives the window in which friends are asked, accepted, rejected, removed and visited, and
 * checks the friend states behind it. Tests open it from the friend panel, tap its rows, and feed
 * in changes of state as they would come beside another answer. Several deal with timing: rows
 * move when a state changes, so a tap meant for one person must not reach another. The last two
 * look at the friend records without the window.
 */
#include "Play.h"
#include "game/farm/FarmTaps.h"
#include "game/features/friends/FriendListPanelMediator.h"
#include "game/features/friends/SocialFriendWindowMediator.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/widgets/UIFlowScrollList.h"
#include "server/Server.h"

using namespace game;

namespace {

// Parts of the window that show whether the friend feature is switched on or off.
const std::string ON = "SocialFriendWindow/SocialFriendOn", OFF = "SocialFriendWindow/SocialFriendOff";
// The same button switches in both directions. The game normally asks back first, hence YES after
// SWITCH.
const std::string YES = "tap MessageBoxUI/FW_MessageBox_ok", SWITCH = "tap SocialFriendWindow/flButton2";

struct Villager : Play {
    using Play::Play;

    // The search button is on the friend panel, so the panel is opened first unless it's already
    // there. The last half second matters, as fresh rows ignore touches for a moment.
    void openWindow() {
        if (!driver.sees("FriendListUI")) run("menu friend", "wait 1");
        run("tap FriendListUI/friendList_search_btn", "until SocialFriendWindow", "wait 0.5");
    }
    // Of the right-hand list, from 1 at the top.
    void tapFriend(int row, const std::string& button) {
        // Slots are numbered from the bottom, and a negative number counts back from the end. Row
        // 1 becomes "#-1", the highest slot, which lies on top.
        run("tap SocialFriendWindow/flScrollList1#-" + std::to_string(row) + "/" + button, "wait 1");
    }
    auto list() {
        return use<SocialFriendWindowMediator>().layout().getComponent<Lanholm::UIFlowScrollList>(
            "flScrollList1");
    }
    // From the server, beside the answer to something else.
    void hear(int userId, const std::string& state) {
        // Carries nothing but an id and a state, so for a known person the other details have to
        // come from the record the game already holds.
        use<DispatchResponseCmd>().run(
            *Answer::decode(R"({"state": "ok", "updatedSocialFriends": [{"friendId": )" +
                            std::to_string(userId) + R"(, "state": ")" + state + "\"}]}"));
    }
    FriendState stateOf(int userId) { return use<SocialFriendInfoProxy>().stateOf(userId); }
    // A missing text could come back empty, and an empty text is found in any dump, so it counts
    // as not said.
    bool says(const char* key) {
        const std::string text = use<LocalizeManager>().getString(key);
        return !text.empty() && driver.dump().find(text) != std::string::npos;
    }
};

TEST(SocialWindow, AsksAcceptsRejectsRemovesAndVisits) {
    Villager play(R"({"others": [{"link": "accept"}, {"link": "request_recv"}, {"link": "request_recv"}]})");
    play.hear(599, "recommend"); // a stranger who then makes way for the server's new choice
    play.openWindow();
    EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::HIDE_UI}));
    // The request of 503 lies on top. Once it's rejected, 502 moves up, and the same row then
    // accepts 502.
    play.tapFriend(1, "RejectSocialFriend_Btn");
    play.tapFriend(1, "AcceptSocialFriend_Btn");
    EXPECT_EQ(play.stateOf(503), FriendState::NONE);
    EXPECT_EQ(play.stateOf(502), FriendState::ACCEPT);

    // 501 stands on top, as the newer record of 502 counts more seconds of absence.
    play.tapFriend(1, "RemoveSocialFriend_Btn");
    play.run(YES, "wait 1");
    EXPECT_EQ(play.use<FriendInfoListProxy>().getUserIdList(), std::vector<Id>{502});
    EXPECT_EQ(play.list()->getMaxSlotNum(), 1);

    play.run("tap SocialFriendWindow/flScrollList3#-1/request", "wait 1");
    EXPECT_EQ(play.stateOf(2), FriendState::REQUEST_SEND) << "the nearest in level";
    EXPECT_TRUE(play.shows(play.use<LocalizeManager>().getString(
        "SOCIAL_FRIEND_REQUESTED", *play.use<SocialFriendInfoProxy>().getSocialFriendInfo(2)->name)));
    // The acceptance comes while the note about the sent request is still on screen. The list must
    // take the new friend in, and the note must go away by itself.
    play.hear(2, "accept");
    play.wait(1.5);
    EXPECT_EQ(play.list()->getMaxSlotNum(), 2) << "who has accepted meanwhile is there";
    EXPECT_FALSE(play.driver.sees("SocialFriendWindow/asked"));
    // User 2 has left the suggestions, so the top row now belongs to someone else, user 10.
    // Visiting closes the window and also the panel beneath it.
    play.run("tap SocialFriendWindow/flScrollList3#-1/visit", "wait 5");
    EXPECT_EQ(play.use<CurrentUserInfoProxy>()->userId, 10);
    EXPECT_FALSE(play.driver.sees("SocialFriendWindow") || play.driver.sees("FriendListUI"));
}

TEST(SocialWindow, NobodyLeavesAnNpcsFarmInTheMiddleOfAHelp) {
    Villager play(R"({"others": [{"link": "accept"}]})");
    play.run("link ui://friendlist/npc02", "wait 5");
    play.openWindow();
    const auto isWithered = [&] {
        return play.use<CurrentFieldListProxy>().find(0)->state == common::FieldState::WITHERED;
    };
    ASSERT_TRUE(isWithered());
    // Starts the help on the first field directly, without a tap on the farm behind the window.
    play.outside.send(FarmTaps::FIELD, Id(0));
    play.tapFriend(1, "VisitFarm_btn");
    EXPECT_TRUE(play.says("CANNOT_GO_UNTIL_HELP_COMPLETE"));
    // The 2 seconds let the help finish. The field is then no longer withered, and the same button
    // that was refused before leads to the friend.
    play.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 2");
    EXPECT_FALSE(isWithered());
    play.tapFriend(1, "VisitFarm_btn");
    play.wait(4);
    EXPECT_EQ(play.use<CurrentUserInfoProxy>()->userId, 501);
}

// Covers both directions: the player's sheep 1 is with 501, or the friend's sheep 1 is with the
// player, 1001. The sheep given as {} stays at home and doesn't stand in the way.
TEST(SocialWindow, ASheepOnAVisitHoldsTheFriendship) {
    const std::pair<const char*, const char*> CASES[] = {
        {R"({"pets": [{}, {"currentUserId": 501}], "others": [{"link": "accept"}]})",
         "CANNOT_REMOVE_FRIEND_HAS_MY_PET"},
        {R"({"others": [{"link": "accept", "pets": [{}, {"currentUserId": 1001}]}]})",
         "CANNOT_REMOVE_FRIEND_PET_IN_MY_FARM"}};
    for (const auto& [plan, refusal] : CASES) {
        Villager play(plan);
        play.openWindow();
        play.tapFriend(1, "RemoveSocialFriend_Btn");
        play.run(YES, "wait 1");
        EXPECT_TRUE(play.says(refusal));
        // Switching the feature off would end this friendship as well, so it meets the same
        // refusal, here without asking for a yes first.
        play.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1", SWITCH, "wait 1");
        EXPECT_TRUE(play.says(refusal));
    }
}

// Removes the friend whose farm is on screen. Their sheep is at home there, which must not be
// mistaken for one on a visit.
TEST(SocialWindow, AFriendCanBeLeftOnTheirOwnFarm) {
    Villager play(R"({"others": [{"link": "accept", "pets": [{}]}]})");
    play.openWindow();
    play.tapFriend(1, "VisitFarm_btn");
    play.wait(5);
    play.openWindow();
    play.tapFriend(1, "RemoveSocialFriend_Btn");
    play.run(YES, "wait 1");
    EXPECT_NE(play.stateOf(501), FriendState::ACCEPT);
}

TEST(SocialWindow, SwitchesOffAndOnAndShowsARefusalAsItIs) {
    // The server knows of a sheep with a stranger who has become a friend; the game sees no such friend yet.
    Villager play(
        R"({"pets": [{}, {"currentUserId": 501}], "others": [{"link": "accept"}, {"link": "request_recv"}]})");
    play.openWindow();
    // With an empty friend list the game finds no reason of its own to refuse. The request
    // therefore reaches the server, whose refusal has to leave the switch on.
    play.use<FriendInfoListProxy>().update({});
    play.run(SWITCH, "wait 1", YES, "wait 1", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    EXPECT_TRUE(play.driver.sees(ON));

    // Brings the sheep home, which removes the server's reason, so the same steps now succeed.
    play.ask({"returnPet.php", {{"actorUserId", PLAYER}, {"userId", PLAYER}, {"farmId", 1}, {"petId", 1}}});
    play.run(SWITCH, "wait 1", YES, "until " + OFF);
    // Switching off also drops the open request of 502, while suggestions such as user 1 remain.
    EXPECT_EQ(play.stateOf(502), FriendState::NONE);
    EXPECT_EQ(play.stateOf(1), FriendState::RECOMMEND);

    // Closes and reopens the window to show that the state outlives it.
    play.run("tap SocialFriendWindow/flButton1", "wait 1");
    play.openWindow();
    EXPECT_TRUE(play.driver.sees(OFF));
    play.run(SWITCH, "wait 1", YES, "until " + ON, "wait 1");
    EXPECT_FALSE(play.driver.sees("FriendListUI"));
    // Switching on again doesn't bring the earlier friends back; the list starts empty.
    EXPECT_EQ(play.list()->getMaxSlotNum(), 0);
}

TEST(SocialWindow, KeepsItsScrollPlaceAndRemindsOfRequests) {
    std::string others = R"({"link": "request_recv"})";
    for (int i = 0; i < 7; ++i) others += R"(, {"link": "accept"})";
    Villager play(R"({"others": [)" + others + "]}");
    // Samples the button's width 30 times at 0.05 seconds, 1.5 seconds in all. More than one width
    // means that it moves, and the width 1 must be among them, so it also rests in between.
    const auto wriggles = [&] {
        const auto button = play.use<FriendListPanelMediator>().layout().getComponent("flButton4");
        std::set<float> widths;
        for (int i = 0; i < 30; ++i, play.wait(0.05)) widths.insert(button->scaleX());
        EXPECT_TRUE(widths.contains(1)) << "it rests at its own size";
        return widths.size() > 1;
    };
    for (int tenths = 0; tenths < 10; tenths += 3) { // the panel opens at any moment between two wriggles
        play.wait(tenths / 10.0);
        play.run("menu friend", "wait 2");
        EXPECT_TRUE(wriggles());
        play.run("tap FriendListUI/friendListExitBtn");
    }
    play.openWindow();
    // Scrolls away from where the window opens, so that finding 2 again after reopening can't be
    // chance.
    play.list()->setScrollIndex(2);
    play.run("tap SocialFriendWindow/flButton1", "wait 2");
    play.openWindow();
    EXPECT_EQ(play.list()->getScrollIndex(), 2);
    // This was the last open request, so the button on the panel has nothing left to remind of and
    // keeps still.
    play.tapFriend(1, "AcceptSocialFriend_Btn");
    play.run("tap SocialFriendWindow/flButton1", "wait 2");
    EXPECT_FALSE(wriggles());
    // A new request overrides the remembered place: the list scrolls to its upper end, which is
    // three below the number of slots.
    play.hear(599, "request_recv");
    play.openWindow();
    EXPECT_EQ(play.list()->getScrollIndex(), play.list()->getMaxSlotNum() - 3) << "a new request is on top";
}

// It was meant for the row that lay there.
TEST(SocialWindow, AQuickTapDoesNotReachARequestThatHasJustCome) {
    Villager play(R"({"others": [{"link": "accept"}]})");
    play.openWindow();
    play.hear(599, "request_recv");
    play.wait(0.1);
    const auto list = play.list();
    // The highest slot is the top row, where the new request has appeared.
    const engine::Node& refuse =
        *list->getSlot(list->getMaxSlotNum() - 1)->findChild("RejectSocialFriend_Btn");
    const engine::Point there = refuse.toWorld(refuse.box().center());
    EXPECT_TRUE(play.engine.touches().ignores(there));
    // Half a second after the request came, the row takes touches again, so the pause doesn't lock
    // the player out.
    play.wait(0.4);
    EXPECT_FALSE(play.engine.touches().ignores(there));
}

TEST(SocialWindow, ASecondTapReachesNobodyElse) {
    Villager play(R"({"others": [{"link": "request_recv"}, {"link": "request_recv"}]})");
    // The second tap falls 0.45 seconds after the first at the same point, whatever lies there by
    // then.
    const auto tapTwice = [&](engine::Point at) {
        for (int i = 0; i < 2; ++i, play.wait(0.45)) play.driver.drag(at, at);
        play.wait(2);
    };
    const auto count = [&](FriendState state) {
        return play.use<SocialFriendInfoProxy>().getListByState(state).size();
    };
    play.openWindow();
    // The answer comes after 0.4 seconds, just before the second tap at 0.45. By then the other
    // request has moved under the finger, and without a pause it would be accepted too, giving 2
    // friends instead of 1.
    play.run("network late 0.4");
    tapTwice({360, 207}); // accepts; the other one moves up
    EXPECT_EQ(count(FriendState::ACCEPT), 1);

    play.run("network late 0");
    // The remaining request lies on top, so the friend just accepted is in row 2.
    play.tapFriend(2, "RemoveSocialFriend_Btn");
    // The message closes with the first tap, and the second one meets the window below. No sent
    // request may result from it.
    tapTwice({174, 105}); // yes; below it lies the button that asks a stranger
    EXPECT_EQ(count(FriendState::ACCEPT), 0);
    EXPECT_EQ(count(FriendState::REQUEST_SEND), 0);
}

// The pause after a change covers the rows that moved, not the whole window: 0.2 seconds after the
// acceptance the close button must already take touches.
TEST(SocialWindow, ClosesRightAfterARequestWasAccepted) {
    Villager play(R"({"others": [{"link": "request_recv"}, {"link": "request_recv"}]})");
    play.openWindow();
    const engine::Node& close = play.use<SocialFriendWindowMediator>().layout().at("flButton1");
    const engine::Point there = close.toWorld(close.box().center());
    play.run("tap at 360 207", "wait 0.2");
    // Makes sure that the acceptance has gone through, as otherwise nothing would have moved yet.
    ASSERT_EQ(play.use<SocialFriendInfoProxy>().getListByState(FriendState::ACCEPT).size(), 1u);
    EXPECT_FALSE(play.engine.touches().ignores(there));
}

// The sheep of 501 is on the player's farm, 1001, under a label for an unknown owner. Accepting
// the friendship must rename it in place, without the farm being loaded again.
TEST(SocialFriendInfo, ASheepThatIsHereIsCalledAfterItsNewFriend) {
    Villager play(
        R"({"others": [{"link": "request_recv", "user": {"name": "あん"}, "pets": [{"currentUserId": 1001}]}]})");
    EXPECT_TRUE(play.shows("だれかの"));
    play.outside.runAsyncCmd(AcceptSocialFriendCmd(501));
    play.wait(1);
    EXPECT_TRUE(play.shows("あんの"));
    EXPECT_FALSE(play.shows("だれかの"));
}

TEST(SocialFriendInfo, AChangeKeepsWhatItDoesNotCarry) {
    Villager play(R"({"others": [{"link": "request_recv", "level": 7, "user": {"name": "あん"}}]})");
    play.server.command("clock 5400");
    // Logs in after the clock has moved, so that the record holds a login time worth keeping.
    play.login();
    play.hear(501, "accept");
    const SocialFriendInfo& info = *play.use<SocialFriendInfoProxy>().getSocialFriendInfo(501);
    EXPECT_EQ(info.state, FriendState::ACCEPT);
    EXPECT_EQ(info.name, "あん");
    EXPECT_EQ(info.level, 7);
    // The change carried no login time, so the value near 5400 must come from before it. The 30
    // seconds allow for time that passes during the test.
    EXPECT_NEAR(static_cast<double>(info.loginAtSec.value()), 5400, 30);
}

}
