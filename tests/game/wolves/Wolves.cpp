/*
 * Plays wolf raids through the game's own UI against a simulated server, once as the owner of the
 * raided farm and once as a visiting friend. A test builds a Village from JSON members, moves the
 * clock or taps through a script, then compares the popup's state, the wolf on screen and the
 * server's items. Some tests push server news straight into the proxies or send commands without
 * the UI, to reach cases that taps can't. Time is part of nearly all cases, so the waits and clock
 * steps belong to what is tested.
 */
#include "Play.h"
#include "common/records/Item.h"
#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/features/wolves/MonsterCommands.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/MessageBox.h"

using namespace game;
using namespace common::ItemType;

namespace {

// One button serves the popup in all its states: it opens the call for help, makes the attack and
// closes news, so its effect depends on what is open.
constexpr const char* ACTION = "tap KickWolfPopupUI/UF_KW_Popup_callSOS_btn";
constexpr int HOUR = 3600;

// A player with three friends, 501 to 503; the first has these members of a plan too.
struct Village : Play {
    // Both texts are spliced into JSON as they are, so they must start with a comma. With first =
    // , "wolf": {} friend 501 becomes {"link": "accept", "wolf": {}}, while own lands beside
    // "others" and so describes the player's farm.
    explicit Village(const std::string& own, const std::string& first = "", Quests quests = WITHOUT_QUESTS)
        : Play(R"({"level": 10, "items": [[6, 0]], "others": [{"link": "accept")" + first +
                   R"(}, {"link": "accept"}, {"link": "accept"}])" + own + "}",
               quests) {}

    void visit() {
        use<LoadFriendDataCmd>().run(501);
        wait(5);
    }
    // The tap opens the choice of weapon and the button attacks; the last wait leaves time for the
    // popup with the result.
    void attack() { run("tap wolf", "wait 1", ACTION, "wait 4"); }
    // A closed popup gives an empty string, so one comparison tells both whether it is open and in
    // which state.
    std::string popup() {
        auto& window = use<KickWolfPopupMediator>();
        return window.isOpen() ? window.layout().currentState() : "";
    }
    // Null when the farm has no wolf. The record belongs to the proxy, so tests that change it or
    // need it later take a copy.
    const MonsterInstanceInfo* wolf() { return use<CurrentFarmMonsterProxy>().getMonsterInfo(); }
};

}

TEST(Wolves, OneComesAfterADayAndGreetsOnceTheNoticesAreClosed) {
    Village play("", "", Play::WITH_NOTICES);
    EXPECT_EQ(play.wolf(), nullptr);
    play.run("clock 86400");
    play.login();
    play.run("until NoticePopup/DailyGift", "wait 2", "tap NoticePopup/FW_QVNButton1", "wait 2");
    // A second notice is still open here, and the greeting has to hold back until that one is
    // closed too.
    EXPECT_EQ(play.popup(), "");
    play.run("tap NoticePopup/FW_QVNButton1", "wait 2");
    ASSERT_EQ(play.popup(), "CallSOS");

    play.run(ACTION, "wait 1");
    const auto tapRows = [&](std::initializer_list<const char*> rows) { // all three are ticked at first
        for (const char* row : rows) play.run(std::string("tap MainUI/UF_KickWolf_CallSOS_friendList") + row);
    };
    // Bound by reference, so the same name shows the list before and after the calls are sent.
    const auto& calls = play.use<OwnerSendRequestListProxy>().getInfoList();
    // A tap toggles a tick. With all three taken away, sending only leads back to the default mode
    // and creates no request.
    tapRows({"#-1", "#-2", "#-3"});
    play.run("tap MainUI/UF_KickWolf_CallSOS_sendBtn", "wait 2");
    EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::DEFAULT}));
    EXPECT_TRUE(calls.empty());
    play.run("tap wolf", "wait 1", ACTION, "wait 1");
    // The reopened list starts fully ticked again, so one tap leaves two of three friends and two
    // requests.
    tapRows({"#-2"});
    play.run("tap MainUI/UF_KickWolf_CallSOS_sendBtn", "wait 2");
    EXPECT_TRUE(play.says("SOS_SENT_TXT"));
    play.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    ASSERT_EQ(calls.size(), 2u);
    // A call lasts three hours, 10800 seconds; the tolerance of 60 covers the time that passes
    // during the steps.
    EXPECT_NEAR(calls.front().expiration, 3 * HOUR, 60);
}

TEST(Wolves, OneThatTheOwnerHasNotSeenYetGreetsAtTheNextStart) {
    Village play("", "", Play::WITH_NOTICES);
    play.run("clock 86400");
    play.login();
    play.run("until NoticePopup/DailyGift"); // the greeting waits for its end
    // The first restart comes before the greeting was shown, so it must still appear; the second
    // comes after, so it must not.
    play.app.restartGame("main");
    play.run("wait 1", "farm until KickWolfPopupUI/CallSOS");
    play.app.restartGame("main");
    play.run("wait 1", "farm", "wait 3");
    EXPECT_EQ(play.popup(), "");
}

TEST(Wolves, ACallForHelpIsHeardOnce) {
    Village play("");
    const auto call = [&](int sender, int age) {
        play.use<DispatchResponseCmd>().run(*Answer::decode(
            R"({"state": "ok", "updatedRequests": [{"requestType": "monster_1", "expiration": 9000,
                "createdAt": "2026-01-01 00:00:00", "recverId": )" +
            play.account.userId.text() + R"(, "senderId": )" + std::to_string(sender) +
            R"(, "passCreatedAt": )" + std::to_string(age) + "}]}"));
        play.wait(1);
    };
    // One second past the expiration of 9000, which is enough to drop the call.
    call(502, 9001);
    EXPECT_EQ(play.popup(), "") << "too late";
    call(501, 5);
    ASSERT_EQ(play.popup(), "AcceptSOS");
    EXPECT_TRUE(play.shows("ともだち501様の農場に"));
    play.run(ACTION, "wait 1");
    // The same friend's call, told again a second later, must not open the popup anew.
    call(501, 6);
    EXPECT_EQ(play.popup(), "");
}

TEST(Wolves, OneThatNobodyChasesTakesWoolOnceTheFarmShows) {
    Village play(R"(, "wolf": {}, "pets": [{"adult": true, "woolGrowingTime": 50}])");
    // The shop covers the farm while the three hours of the raid run out, so the wolf must still
    // be there until the shop is closed.
    play.run("menu shop", "clock 10800", "wait 3");
    ASSERT_NE(play.wolf(), nullptr);
    play.run("tap MainUI/fw_shopCloseBtn", "wait 3");
    EXPECT_EQ(play.popup(), "FailOwner");
    EXPECT_TRUE(play.shows("30%"));
    // 30% of 50 is 15, which leaves 35.
    EXPECT_EQ(play.use<OwnerPetListProxy>().getList().front().woolGrowingTime, 35);
    EXPECT_EQ(play.wolf(), nullptr);
}

TEST(Wolves, TheOwnerIsPaidOnceForOneThatWasDrivenAway) {
    // The timer leaves a wolf of an unknown type alone, so it waits for the news of the last attack.
    Village play(R"(, "wolf": {"monsterType": 3, "hp": 0, "state": "done", "helpFriends": "501,502,999"})");
    // Copied, because the wolf is sent to the server once more after the raid has been settled.
    const MonsterInstanceInfo wolf = *play.wolf();
    play.use<CurrentFarmMonsterProxy>().updateList({wolf});
    play.until([&] { return play.popup() == "SuccessOwner"; });
    EXPECT_TRUE(play.shows("500"));
    play.run("wait 1", "tap KickWolfPopupUI/UF_KW_Popup_helpFriendList#0", ACTION, "wait 1");
    EXPECT_FALSE(play.driver.sees("InviteFriend")) << "a helper's slot is no button";
    // The raid is already settled, so a second settlement is refused and the money stays at 500.
    EXPECT_FALSE(play.ask(RemoveMonsterCmd(wolf)).ok());
    EXPECT_EQ(play.serverItems(MONEY), 500);
}

TEST(Wolves, TheOwnerCanNeitherAttackNorEndTheRaidEarly) {
    // Both commands go to the server without taps, so the refusal is the server's own and not that
    // of a missing button.
    Village play(R"(, "wolf": {})");
    EXPECT_FALSE(play.ask(RemoveMonsterCmd(*play.wolf())).ok());
    EXPECT_FALSE(play.ask(AttackMonsterCmd(*play.wolf(), -1)).ok());
}

TEST(Wolves, ARefusedSettlementIsAskedAgainWithGrowingPauses) {
    Village play(R"(, "wolf": {})");
    int refusals = 0;
    for (int second = 0; second < 60; ++second) {
        // Only the client believes that the wolf is beaten; the server's wolf lives on and refuses
        // each settlement. The message box is hidden every time so that the next refusal can be
        // counted.
        play.use<CurrentFarmMonsterProxy>().setMonsterHp(0);
        play.wait(1);
        if (!play.use<MessageBox>().isVisible()) continue;
        play.use<MessageBox>().hide();
        ++refusals;
    }
    // Asking every second would bring far more than 6 refusals in this minute, and giving up after
    // the first would bring 1.
    EXPECT_GE(refusals, 3);
    EXPECT_LE(refusals, 6);
}

TEST(Wolves, ACallForHelpIsAnsweredInTimeOrWithdrawn) {
    constexpr const char* CALL =
        R"(, "requests": [{"senderId": 501, "requestType": "monster_1", "senderFarmId": 1}])";
    for (const bool isInTime : {true, false}) {
        // Without a wolf at the friend's farm the help comes too late. Either way the request must
        // be gone at the end, after the attack or after the popup is closed.
        Village play(CALL, isInTime ? R"(, "wolf": {})" : "");
        play.visit();
        EXPECT_EQ(play.popup(), isInTime ? "ArrivedFarm" : "LateFriend");
        play.run(ACTION, "wait 2");
        if (isInTime) play.attack();
        EXPECT_TRUE(play.use<OwnerRequestListProxy>().getInfoList().empty());
    }
}

TEST(Wolves, NewsOfAHitWaitsForTheBareFarm) {
    Village play("", R"(, "wolf": {})");
    play.visit();
    play.run("tap wolf", "wait 1", ACTION, "wait 0.5");
    // The friend list opens half a second after the attack, before the news is due, so the popup
    // has to wait for the list to close.
    play.use<InputModeProxy>().update(InputModeProxy::FRIEND_FARM_FRIEND_LIST);
    play.wait(6);
    EXPECT_EQ(play.popup(), "");
    play.run("tap FriendListUI/friendListExitBtn", "wait 1");
    EXPECT_EQ(play.popup(), "AttackMonster");
}

TEST(Wolves, NewsOfAHitComesAlsoIfTheServerTellsOfTheWolfMeanwhile) {
    Village play("", R"(, "wolf": {})");
    play.visit();
    play.run("tap wolf", "wait 1", ACTION);
    // Forty updates 0.1 seconds apart cover the four seconds in which the news is due. Each passes
    // a copy, as the list being updated holds the original.
    for (int i = 0; i < 40; ++i) {
        play.use<CurrentFarmMonsterProxy>().updateList({MonsterInstanceInfo(*play.wolf())});
        play.wait(0.1);
    }
    EXPECT_EQ(play.popup(), "AttackMonster");
}

TEST(Wolves, AVisitorGetsOneAttack) {
    for (const auto& [hp, result] : {std::pair("3", "AttackMonster"), {"1", "SuccessFriend"}}) {
        Village play("", std::string(R"(, "wolf": {"hp": )") + hp + "}");
        play.visit();
        EXPECT_EQ(play.popup(), "") << "nobody has called for help";
        play.attack();
        EXPECT_EQ(play.popup(), result);
        play.run(ACTION, "wait 1");
        // Made a std::string because comparing two char pointers would compare addresses, not
        // text.
        EXPECT_EQ(play.driver.sees("wolf"), result == std::string("AttackMonster")) << "what can be tapped";
        EXPECT_FALSE(play.ask(AttackMonsterCmd(*play.wolf(), -1)).ok());
        // A hit pays the same 150 whether or not it drives the wolf away.
        EXPECT_EQ(play.serverItems(MONEY), 150);
        play.run("clock 10800", "wait 2");
        EXPECT_FALSE(play.driver.sees("wolf")) << "its time is up";
    }
}

TEST(Wolves, AFriendsWolfLeavesWhenItsTimeIsUp) {
    // The raid ends in 30 seconds. The visit and the tap use about 6, so the popup is still open
    // when the time runs out.
    Village play("", R"(, "wolf": {"passFinishedAt": -30})");
    play.visit();
    play.run("tap wolf", "wait 1");
    EXPECT_EQ(play.popup(), "SelectWeapon");
    play.wait(30);
    EXPECT_EQ(play.popup(), "");
    EXPECT_FALSE(play.driver.sees("wolf"));
}

TEST(Wolves, NobodyIsCalledAgainstOneWhoseTimeIsUp) {
    Village play(R"(, "wolf": {"passFinishedAt": -30})");
    play.use<InputModeProxy>().update(InputModeProxy::CALL_SOS);
    play.run("wait 1", "tap MainUI/UF_KickWolf_CallSOS_friendList#-1");
    play.wait(30);
    EXPECT_FALSE(play.driver.sees("MainUI/UF_KickWolf_CallSOS_sendBtn"));
    EXPECT_EQ(play.popup(), "FailOwner");
}

TEST(Wolves, AnNpcsWolfFallsToOneAttackAndPaysOnceADay) {
    constexpr int MAYOR = -2;
    Village play("");
    for (int visit = 0; visit < 2; ++visit) {
        play.use<NpcFarmVisitCmd>().run(MAYOR);
        play.wait(6);
        play.attack();
        EXPECT_EQ(play.popup(), "SuccessFriend");
        // Still 150 after the second visit: the wolf falls again, but a second payment would make
        // it 300.
        EXPECT_EQ(play.serverItems(MONEY), 150);
        play.run(ACTION, "wait 1");
        play.use<NpcFarmListProxy>().saveCurrentNpcFarm(); // as after help with a crop
    }
}

TEST(Wolves, TheEndOfARaidElsewhereLeavesTheWolfOnScreenAlone) {
    Village play("", R"(, "wolf": {})");
    play.visit();
    const auto hear = [&](const std::string& list, const MonsterInstanceInfo& wolf) {
        play.use<DispatchResponseCmd>().run(
            *Answer::decode(R"({"state": "ok", ")" + list + "\": [" + common::toText(wolf) + "]}"));
    };
    MonsterInstanceInfo wolf = *play.wolf();
    // All else stays equal to the wolf on screen, so only the owner's id can tell the two raids
    // apart.
    wolf.userId = 502;
    hear("removedMonsters", wolf);
    EXPECT_TRUE(play.driver.sees("wolf"));

    wolf.userId = 501;
    wolf.hp = 0;
    wolf.state = common::MonsterState::DONE;
    hear("updatedMonsters", wolf); // another visitor has driven it away
    EXPECT_FALSE(play.driver.sees("wolf"));
}
