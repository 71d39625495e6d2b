/*
 * Plays quests, craft orders and achievements through the game's windows against a test server,
 * and checks what the player sees, what the game's proxies hold and what the server has booked. A
 * plan in JSON describes the account, and script lines bring the game to the wanted window. Many
 * tests then break in with a restart, a late or lost answer, or a tap at an awkward moment. News
 * of quests comes after answers from the server, so several tests ask for the postbox just to get
 * one.
 */
#include "Play.h"
#include "common/records/types/Quest.h"
#include "engine/Touch.h"
#include "game/features/achievements/AchieveListProxy.h"
#include "game/features/quests/CraftQuestCommands.h"
#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/QuestCommands.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoginRecord.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <atomic>
#include <set>

using namespace game;

namespace {

constexpr int GOLD = 6, CANDY = 8, BREAD = 401;

// A player on a server with quests, and short ways to the quest window. Its helpers put a prefix
// before the part's name; a part spelled with another prefix, such as the button that plays a
// scene again, needs its whole path in run().
struct Quester : Play {
    explicit Quester(const std::string& plan)
        : Play(plan, WITH_QUESTS) {}

    OwnerQuestInfoProxy& quests() { return use<OwnerQuestInfoProxy>(); }
    Id shownQuest() { return use<QuestWindowMediator>().currentQuestTypeInfo().id; }
    bool sees(const std::string& part) { return driver.sees("QuestWindow/FW_QuestWinodw_" + part); }
    void tap(const std::string& part) { run("tap QuestWindow/FW_QuestWinodw_" + part, "wait 1"); }
    // Pages back from the newest quest, where the window opens, until the wanted one shows.
    // Nothing else ends the loop, so the id has to be among the pages.
    void openQuest(const Id& id) {
        run("menu quest", "wait 1");
        while (shownQuest() != id) tap("prev_btn");
    }
};

// Adds members to the veteran's plan. They come without outer braces, and there has to be at least
// one, because a comma is put before them: "craftOrders": [1] is a fitting argument.
std::string veteranWith(const std::string& members) {
    return R"({"base": ")" + VETERAN + "\", " + members + "}";
}

}

TEST(Quests, AQuestWithScenesIsAskedFinishedAndPaidAndTheNextFollows) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 3, 6]})");
    ASSERT_TRUE(play.quests().isDoingQuest(2));

    play.openQuest(2);
    // The spot is worked out while the window is open, since the taps below go there whether or
    // not the button is in sight. They are raw touches because a tap by name is refused when
    // something covers its target.
    const engine::Node& button = play.use<QuestWindowMediator>().layout().at("FW_QuestWindow_ReView_btn");
    const engine::Point replay = button.toWorld(button.box().center());
    play.run("tap QuestWindow/FW_QuestWindow_ReView_btn", "until EffectPopup/eventSkipButton");
    // This player taps through the scene once a second. At its end, the button that plays it again lies under
    // their finger.
    int calm = 0;
    // calm counts the seconds in a row in which the OK button is in sight. A tap that starts the
    // scene once more sets it back to 0, so reaching ten shows that the player got out. A player
    // caught in a loop uses up the 100 taps, and the test fails instead of hanging.
    for (int taps = 0; taps < 100 && calm < 10; ++taps) {
        play.engine.touches().down(replay);
        play.engine.touches().up(replay);
        play.wait(1);
        calm = play.sees("OK_btn") ? calm + 1 : 0;
    }
    EXPECT_EQ(calm, 10);
    play.tap("pass_btn_1"); // 3 candies, less the half that is there
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until EffectPopup/eventSkipButton", "wait 1",
             "tap EffectPopup/eventSkipButton", "until QuestWindow/CompleteQuestWindow");
    // Half of 3 candies is 1.5, and 2 are charged, so 10 - 2 = 8 remain. The reward of 150 gold
    // comes on top of the first 1000.
    EXPECT_EQ(play.serverItems(CANDY), 10 - 2);
    EXPECT_EQ(play.serverItems(GOLD), 1000 + 150);

    play.run("farm");
    EXPECT_TRUE(play.quests().isCompleteQuest(2));
    EXPECT_TRUE(play.quests().isDoingQuest(4));
    play.run("menu quest", "wait 1");
    EXPECT_EQ(play.shownQuest(), 4) << "the list opens at the newest";
}

// The eighth carrot ends quest 3, and quest 6 asks for the strawberries that are in the bag already.
TEST(Quests, TheThanksNeverComeBeforeTheLetter) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 2, 4, 5], "items": [[103, 12]]})");
    ASSERT_TRUE(play.quests().isDoingQuest(3));
    // The carrots go to the account on the server while the game runs, so a login has to follow
    // before the game knows of them.
    play.run("server give " + play.account.userId.text() + " 101 8");
    play.login();
    play.run("farm until QuestWindow/NewMainQuestAdded");
    EXPECT_EQ(play.shownQuest(), 6);
    // Its strawberries are in the bag, yet the quest has to count as running while its letter is
    // open. The finish may follow only after the OK button.
    EXPECT_TRUE(play.quests().isDoingQuest(6));
    play.run("wait 1", "tap QuestWindow/FW_QuestWinodw_OK_btn", "until QuestWindow/CompleteQuestWindow");
    EXPECT_TRUE(play.quests().isCompleteQuest(6));
}

// The first fleece brings thanks, a new level and three quests, two of them with a scene before the letter.
struct FirstFleece : Quester {
    // Returns with the thanks on the screen, so the tests that use it start there, with the new
    // level and the letters still to come.
    FirstFleece()
        : Quester(R"({"questsDone": [1000, 1004, 1005, 1006],
                      "pets": [{"adult": true, "woolGrowingTime": 60}]})") {
        run("farm", "tap object pet first", "until QuestWindow/CompleteQuestWindow", "wait 3");
    }
};

TEST(Quests, ALetterThatTheEndOfTheGameCutOffComesWithTheNextStart) {
    // The game is cut off at three points of one row: at the thanks, at the new level, and in the
    // scene before the letter. From each of them the restart has to lead to the scene and the
    // letter of quest 2.
    for (const std::string open : {"QuestWindow/CompleteQuestWindow", "LevelupWindowUI", "EffectPopup"}) {
        SCOPED_TRACE(open);
        FirstFleece play;
        play.run("farm until " + open);
        play.app.restartGame("main");
        play.run("farm until EffectPopup/eventSkipButton", "farm until QuestWindow/NewMainQuestAdded");
        EXPECT_EQ(play.shownQuest(), 2);
        play.app.restartGame("main");
        play.run("wait 5", "farm", "wait 5");
        EXPECT_FALSE(play.driver.sees("QuestWindow")) << "it was read";
        play.run("tap object pet first", "farm");
        // What counts is that an answer comes, not what is in it, for it has the game look for
        // news. The tap on the sheep before it is the work that makes room for the next letter.
        play.use<Play::Outside>().runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
        play.run("until QuestWindow/NewMainQuestAdded");
        EXPECT_NE(play.shownQuest(), 2);
    }
}

TEST(Quests, ThanksThatTheEndOfTheGameCutOffComeWithTheNextStart) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 3, 6]})");
    play.openQuest(2);
    play.tap("pass_btn_1");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until EffectPopup/eventSkipButton");
    play.app.restartGame("main");
    play.run("farm until EffectPopup/eventSkipButton", "farm until QuestWindow/CompleteQuestWindow");
    play.app.restartGame("main");
    play.run("until NoticePopup");
    // The second restart has to find nothing left to show. The queue is asked as well as the
    // screen, because a scene could still be waiting there unseen.
    EXPECT_FALSE(play.use<DownloadEventScene>().isExistInQueue()) << "they were seen";
}

TEST(Quests, AFarmLinkWaitsUntilTheStoryAndItsThanksWereSeen) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 3, 6]})");
    const auto& shown = play.use<CurrentFarmInfoProxy>();
    play.openQuest(2);
    play.tap("pass_btn_1");
    // The link arrives in the middle of the closing scene, and then the network goes. It has to
    // outlast both the scene and the reload that follows the error box.
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until EffectPopup/eventSkipButton", "visit koharu",
             "wait 3", "network off");
    play.outside.runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
    play.run("until MessageBoxUI", "wait 1", "network on", "tap MessageBoxUI/FW_MessageBox_confirm",
             "wait 5");
    EXPECT_TRUE(shown.isMyFarm()) << "loaded anew behind the scene";
    play.run("tap EffectPopup/eventSkipButton", "until QuestWindow/CompleteQuestWindow", "wait 3");
    EXPECT_TRUE(shown.isMyFarm());
    // Three seconds with the thanks open have left the player at home. Closing them is what sets
    // the link free.
    play.run("tap QuestWindow/FW_QuestWinodw_OK_btn", "wait 6");
    EXPECT_FALSE(shown.isMyFarm());
    play.run("menu home", "wait 5", "farm");
    EXPECT_TRUE(play.quests().isDoingQuest(4)) << "the next one";
}

TEST(Quests, ThanksThatWereCutOffDoNotComeToAnotherAccount) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 3, 6]})");
    play.openQuest(2);
    play.tap("pass_btn_1");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until EffectPopup/eventSkipButton");
    // Without its login record the restarted game gets another account, made from the new plan.
    // Quest 2 is done in that plan, so thanks that were kept without their owner would find a
    // fitting quest here.
    play.use<LoginRecord>().forget();
    play.server.setPlan(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 2, 3, 6]})");
    play.app.restartGame("main");
    play.run("until NoticePopup");
    EXPECT_NE(play.use<OwnerInfoProxy>()->userId, play.account.userId);
    EXPECT_TRUE(play.quests().isCompleteQuest(2));
    EXPECT_FALSE(play.use<DownloadEventScene>().isExistInQueue());
}

TEST(Quests, ALetterThatStillWaitsIsNoPageYet) {
    FirstFleece play;
    play.run("farm until QuestWindow/NewMainQuestAdded", "wait 1",
             "tap QuestWindow/FW_QuestWindow_ReView_btn", "until EffectPopup/eventSkipButton", "wait 1",
             "tap EffectPopup/eventSkipButton", "until QuestWindow/MainQuestWindow", "wait 1");
    // Several quests are running, but only the letter of quest 2 has been opened. The others
    // mustn't be reached by paging before their own letters have come, so its page shows no
    // buttons for them.
    EXPECT_GT(play.quests().countDoingQuest(), 1);
    EXPECT_FALSE(play.sees("prev_btn") || play.sees("next_btn"));
    play.run("tap QuestWindow/FW_QuestWinodw_OK_btn", "farm until QuestWindow/NewMainQuestAdded");
    EXPECT_NE(play.shownQuest(), 2);
}

// Several quests may begin at once. Eight carrots are all that quest 3 asks for.
TEST(Quests, WhoeverComesHomeFindsOneLetterAtMostAndNoneBesideARunningQuest) {
    // Each text is put into questsDoing as it stands. The first leaves the account without a
    // running quest; of "3, 17" one remains, because the carrots finish quest 3.
    for (const std::string running : {"", "17", "3, 17", "3"}) {
        SCOPED_TRACE(running);
        Quester play(R"({"level": 8, "questsDone": [1000, 1004, 1005, 1006, 1], "questsDoing": [)" + running +
                     R"(], "pets": [{"adult": true, "passTouch": 90000}]})");
        play.run("server give " + play.account.userId.text() + " 101 8", "network late 2");
        play.use<LoadOwnerDataCmd>().run();
        // With answers two seconds late and a request every half second, about four are on their
        // way at a time. Each answer can have the game look for a new quest, and together they
        // still mustn't start more than one.
        for (int others = 0; others < 20; ++others) {
            play.outside.runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
            play.wait(0.5);
        }
        play.run("farm", "wait 5", "farm", "network late 0");
        EXPECT_EQ(play.quests().countDoingQuest(), 1);
        play.outside.send(NativeNotices::SELECT_FARM_TILE, {"1_1"});
        // Work on a friend's farm doesn't count, and neither does the login after it: no second
        // quest may begin before the player's own sheep is tapped.
        play.run("visit koharu", "wait 5", "tap object pet first", "wait 5");
        play.login();
        play.run("wait 5", "farm");
        EXPECT_EQ(play.quests().countDoingQuest(), 1) << "work is done at home";
        play.run("tap object pet first", "wait 1", "farm");
        play.use<InputModeProxy>().update(InputModeProxy::HARVEST_TARGET_SELECT);
        play.outside.runCmd(TouchPetCmd(play.use<OwnerPetListProxy>().getList().front()));
        play.wait(4);
        play.outside.send(NativeNotices::SELECT_FARM_TILE,
                          {"1_1"}); // the letter waits for the end of the row
        play.run("wait 8", "farm", "wait 4");
        // With nothing running at the start, 2 - 1 = 1 quest is left, since the carrots finished
        // the one that came by letter. In the other cases it is 2 - 0 = 2.
        const int finished = running.empty() ? 1 : 0; // the letter was that of quest 3
        EXPECT_EQ(play.quests().countDoingQuest(), 2 - finished) << "there are more, but not in a row";
    }
}

TEST(Quests, NewOrdersAndANewQuestComeWithWorkBetweenThem) {
    Quester play(veteranWith(R"("questsDoing": [26], "craftOrders": [])"));
    // Fetches the postbox for the sake of the answer, after which the game looks for news, and
    // leaves six seconds for a letter to open.
    const auto hearNews = [&play] {
        play.outside.runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
        play.wait(6);
    };
    play.run("wait 5", "tap object pet first");
    hearNews();
    EXPECT_TRUE(play.sees("close_btn"));
    play.run("farm");
    hearNews();
    EXPECT_FALSE(play.driver.sees("QuestWindow"));
    EXPECT_EQ(play.quests().countDoingQuest(), 1);
    play.run("tap object pet first", "farm");
    hearNews();
    EXPECT_EQ(play.quests().countDoingQuest(), 2);
}

TEST(Quests, NewOrdersAndANewQuestDontComeInARowWhenTheirAnswersAreLate) {
    Quester play(veteranWith(R"("questsDoing": [26], "craftOrders": [])"));
    play.run("network late 1");
    play.outside.send(NativeNotices::SELECT_FARM_TILE, {"1_1"});
    // 0.75 seconds are less than the delay of one, so the second request leaves while the first is
    // unanswered. The answers come after about 1 and 1.75 seconds, and either could open a letter.
    play.wait(0.75);
    play.outside.runCmd({"getPostboxList.php", {{"userId", PLAYER}}});
    play.wait(10);
    // The quest came, so the orders have to wait for more work: closing its letter mustn't bring
    // another window.
    EXPECT_EQ(play.quests().countDoingQuest(), 2);
    play.tap("close_btn");
    play.wait(4);
    EXPECT_FALSE(play.driver.sees("QuestWindow"));
}

TEST(Quests, TheThanksDontHideTheFirstFleece) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006],
                     "pets": [{"adult": true, "woolGrowingTime": 60}]})");
    play.run("farm", "tap object pet first", "until QuestWindow/CompleteQuestWindow");
    EXPECT_TRUE(play.quests().isCompleteQuest(1));
    // The script stops as soon as the window opens, so a fleece still on its way would be found in
    // this layer. The thanks may open only once it is empty.
    EXPECT_TRUE(play.use<GameSceneMediator>().itemLayer->children().empty()) << "it still flies";
}

TEST(Quests, GoalsAreBoughtOneByOneAndOnlyWithEnoughCandy) {
    Quester play(veteranWith(R"("items": [[8, 0]])"));
    play.openQuest(28);
    play.tap("pass_btn_1");
    EXPECT_FALSE(play.sees("bg"));
    EXPECT_TRUE(play.quests().getQuest(28)->passedGoals.empty());

    play.run("farm", "server give " + play.account.userId.text() + " 8 100");
    play.login();
    play.run("farm");
    play.openQuest(28);
    // The second goal goes first to show that the order is free. A check mark replaces its button,
    // and the quest ends only when goal 1 is bought as well.
    play.tap("pass_btn_2");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "wait 2");
    EXPECT_TRUE(play.sees("checkBox_bg_2"));
    EXPECT_FALSE(play.sees("pass_btn_2"));
    play.tap("pass_btn_1");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until QuestWindow/CompleteQuestWindow");
}

TEST(Quests, AFinishThatWasLostOnItsWayIsAskedForAgain) {
    Quester play(VETERAN);
    play.run("server give " + play.account.userId.text() + " 111 6");
    bool isFirst = true;
    // Cuts the network right after the login, before the finish can reach the server. The step
    // stays with the command and can run at later logins too, but std::exchange yields true just
    // once, so the reload keeps its network.
    play.use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::AFTER_LOGIN, CallFuncCmd([&] {
                                             if (std::exchange(isFirst, false)) play.run("network off");
                                         }));
    play.login();
    play.run("until MessageBoxUI", "network on");
    EXPECT_TRUE(play.quests().isDoingQuest(31));
    play.run("farm");
    EXPECT_TRUE(play.quests().isCompleteQuest(31));
}

// The next answer has the game ask again, here while the error box is open. Once the farm has been loaded
// anew, the quest counts as done, and nothing would show its closing scene.
TEST(Quests, AFinishWhoseAnswerWasLostIsThankedFor) {
    Quester play(R"({"level": 2, "questsDone": [1000, 1004, 1005, 1006, 1, 3, 6]})");
    std::atomic<bool> isLost = true;
    play.app.network().answerBy(play.app.installation().getApiBaseURL() + "finishQuest.php",
                                [&](const Lanholm::HttpRequest& request) {
                                    // The server handles the request before its answer is dropped,
                                    // so the quest is finished there while the game hears of an
                                    // error. In the test above the request itself is lost.
                                    const auto answer = play.session.answer(request);
                                    return isLost.exchange(false) ? Lanholm::HttpAnswer{.error = 18} : answer;
                                });
    play.openQuest(2);
    play.tap("pass_btn_1");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until MessageBoxUI/FW_MessageBox_confirm", "wait 2",
             "tap MessageBoxUI/FW_MessageBox_confirm", "until EffectPopup/eventSkipButton");
}

TEST(Quests, EveryGoalsLinkOpensItsScreen) {
    const std::pair<std::string_view, const char*> SCREENS[] = {
        {"ui://shop/pet", "MainUI/shopPet"},
        {"ui://shop/crop", "MainUI/shopPlant"},
        {"ui://shop/deco", "MainUI/shopDeco"},
        {"ui://shop/house", "MainUI/shopHouse"},
        {"ui://shop/item", "MainUI/shopItem"},
        {"ui://shop/expand", "MainUI/shopExtend"},
        {"ui://functional", "MainUI/InventoryFunctional"},
        {"ui://diary", "MainUI/ShepherdDiarySheep"},
        {"ui://friendlist", "FriendListUI/friendList"},
        {"ui://mix", "MainUI/CombinationMagi"},
        {"ui://craft", "MainUI/CombinationKali"},
        {"ui://trade/1", "MainUI/TradePet"},
        {"ui://battle", "MainUI/CharmBattleMain"},
    };
    Play play(VETERAN);
    std::set<std::string> links;
    for (const common::QuestType& quest : play.use<EnvironmentData>().questTypeList)
        for (const common::QuestGoal& goal : quest.goals) links.insert(goal.gotoLink);
    links.erase("");
    for (const std::string& link : links) {
        play.run("link " + link, "wait 0.1");
        EXPECT_TRUE(std::ranges::any_of(SCREENS, [&](const auto& row) {
            return link.starts_with(row.first) && play.driver.sees(row.second);
        })) << link;
        // Leaves the screen that was opened, so the next link can't pass on what the last one left
        // behind.
        play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    }
}

TEST(Quests, ThoseThatIntroduceAScreenAreFinishedByTheirGoButton) {
    for (const int id : {230, 363, 371}) {
        Quester play(R"({"level": 12, "questsDone": [1000, 1004, 1005, 1006], "questsDoing": [)" +
                     std::to_string(id) + "]}");
        play.openQuest(id);
        play.tap("go_btn_1");
        play.wait(2);
        EXPECT_TRUE(play.quests().isCompleteQuest(id)) << id;
    }
}

TEST(Quests, GoForABreedOpensTheListOfItsFamily) {
    Quester play(R"({"level": 12, "questsDone": [1000, 1004, 1005, 1006], "questsDoing": [17]})");
    play.openQuest(17);
    play.tap("go_btn_1");
    play.wait(2);
    EXPECT_TRUE(play.driver.sees("ShopDetailList/ShopPetList"));
    EXPECT_TRUE(play.shows("ぽかぽか"));
}

TEST(CraftOrders, TheFirstFollowTheQuestThatUnlocksThem) {
    Quester play(R"({"level": 6, "questsDone": [1000, 1004, 1005, 1006, 1028, 19], "questsDoing": [920]})");
    play.wait(6); // the login's own try has found them locked
    play.openQuest(920);
    play.tap("pass_btn_1");
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "until QuestWindow/CompleteQuestWindow", "wait 6");
    EXPECT_GT(play.use<CraftQuestInfoProxy>().countDoingQuest(), 0);
}

TEST(CraftOrders, AreDeliveredOnceAndComeAnewWithoutEndingTheMode) {
    Quester play(VETERAN);
    play.run("menu demand", "wait 1");
    play.tap("OK_btn"); // it opens at the bread, not at the croquettes, of which there are none
    play.run("until QuestWindow/CompleteQuestWindow", "farm");
    EXPECT_EQ(play.serverItems(BREAD), 3);
    EXPECT_EQ(play.serverItems(GOLD), 100'180);
    EXPECT_EQ(play.use<CraftQuestInfoProxy>().countDoingQuest(), 2);
    play.use<CheckCompleteCraftQuestCmd>().run(1); // from a page that was open when the answer came
    play.wait(1);
    EXPECT_FALSE(play.use<MessageBox>().isVisible());

    // 86,400 seconds are a day, after which a login brings new orders. They arrive while the shop
    // is open, and the player has to stay in it.
    play.driver.moveClock(86'400);
    play.login();
    play.run("menu shop", "wait 10");
    EXPECT_EQ(play.use<CraftQuestInfoProxy>().countDoingQuest(), 3);
    EXPECT_TRUE(play.use<InputModeProxy>().isInShop());
    play.run("farm", "wait 5");
    EXPECT_FALSE(play.sees("bg")) << "their letter lets the player begin their day";
    play.run("tap object pet first", "farm until QuestWindow/CraftQuestWindow");
}

TEST(CraftOrders, TheNextIsNotTappedInVainWhileOneIsDelivered) {
    Quester play(veteranWith(R"("craftOrders": [1, 3], "items": [[401, 9], [403, 9]])"));
    play.run("menu demand", "wait 1", "network late 3");
    play.tap("OK_btn");
    // The refusal is what the test wants: while the answer is outstanding the menu can't be
    // reached, and so no second delivery can be tapped.
    EXPECT_THROW(play.run("menu demand"), engine::Driver::Failure) << "the screen is covered";
    play.run("until QuestWindow/CompleteQuestWindow", "network late 0", "farm", "menu demand", "wait 1");
    play.tap("OK_btn");
    EXPECT_EQ(play.use<CraftQuestInfoProxy>().countDoingQuest(), 0);
}

TEST(CraftOrders, TheirButtonIsOffOnceTheirTimeIsUp) {
    Quester play(veteranWith(R"("craftOrders": [1])"));
    play.run("menu demand", "wait 1");
    EXPECT_FALSE(play.sees("NO_btn"));
    // 90,000 seconds are 25 hours, an hour more than a day. The window is open all the while, so
    // it has to change its button without being opened again.
    play.run("clock 90000", "wait 3");
    EXPECT_TRUE(play.sees("NO_btn"));
}

// The player has delivered all orders, and stays on the farm for a day without a login that brings new ones.
TEST(CraftOrders, TheirMenuEntryLooksForNewOnes) {
    Quester play(veteranWith(R"("craftOrders": [1])"));
    play.run("menu demand", "wait 1");
    play.tap("OK_btn");
    play.run("until QuestWindow/CompleteQuestWindow", "farm", "clock 90000", "wait 30", "farm");
    // Neither the time nor the return to the farm has brought new orders, so those in the next
    // step come from the menu entry.
    EXPECT_EQ(play.use<CraftQuestInfoProxy>().countDoingQuest(), 0);
    play.run("menu demand", "until QuestWindow/CraftQuestWindow");
}

// The letter came with the return home, and stays open when a link leads to another farm.
TEST(Quests, ALetterLeadsNowhereOnAnotherFarm) {
    for (const char* button : {"goto_craft_btn1", "FW_QuestWinodw_goalList_worringBtn_1"}) {
        // The bread lies beyond the slots of the bag.
        Quester play(veteranWith(R"("craftOrders": [1], "user": {"itemInventorySlotNum": 0})"));
        play.run("visit koharu", "wait 5");
        play.use<QuestWindowMediator>().show({QuestOpening::POPUP_STATE_CraftQuestWindow});
        play.run("wait 1", std::string("tap QuestWindow/") + button, "wait 1");
        EXPECT_TRUE(play.shows(play.use<LocalizeManager>().getString("FRIEND_FRAM_GO_BTN"))) << button;
    }
}

TEST(Achievements, AClaimPaysAndUncoversTheNextOfItsRow) {
    Quester play(VETERAN);
    auto& achievements = play.use<AchieveListProxy>();
    // Sorts first, so that the numbers are up to date. 0 is an entry ready to be claimed, 1 one
    // still being worked on and 2 one already paid; -1 means that the list doesn't have it. The
    // claim below takes 2021 from 0 to 2 and 2022 from -1 to 1.
    const auto sortNumOf = [&](const Id& id) {
        achievements.questTypeInfoListSort();
        for (const auto& listed : achievements.getAchieveList())
            if (listed.type->id == id) return static_cast<int>(listed.sortNum);
        return -1;
    };
    EXPECT_EQ(sortNumOf(2001), 2);
    EXPECT_EQ(sortNumOf(2002), 1);
    EXPECT_EQ(sortNumOf(2021), 0);
    EXPECT_EQ(sortNumOf(2022), -1);
    EXPECT_EQ(achievements.getLockDoingStr(play.use<EnvironmentData>().questTypeList.find(2002)->lockBy),
              "(120 /300)");

    const auto candy = play.serverItems(CANDY);
    const auto& listed = achievements.getAchieveList();
    // The place in the sorted list is also the row's number on the screen, counted from 0, so this
    // has to follow the last sort: the fourth entry is fw_AchieveList#3.
    const auto row = std::ranges::find(listed, Id(2021), [](const auto& one) { return one.type->id; });
    play.run("menu achieve", "wait 1",
             "tap AchieveWindow/fw_AchieveList#" + std::to_string(row - listed.begin()) +
                 "/FW_AchieveList_Complte_Button");
    play.use<InputModeProxy>().update(InputModeProxy::SHOP_PET_WINDOW); // before the thanks have come
    play.wait(3);
    EXPECT_TRUE(play.use<InputModeProxy>().isInShop());
    play.run("farm until QuestWindow/CompleteAchieveWindow", "farm");
    EXPECT_GT(play.serverItems(CANDY), candy);
    EXPECT_EQ(sortNumOf(2021), 2);
    EXPECT_EQ(sortNumOf(2022), 1);
}

TEST(Achievements, AClaimWhoseAnswerComesAfterAHomecomingIsPaid) {
    Quester play(VETERAN);
    // The claim leaves under a delay of 60 seconds, which is lifted 0.3 seconds later. The login
    // after it is thus answered first, and the claim's answer reaches a game that has loaded anew
    // in the meantime.
    play.run("network late 60");
    play.use<AddUserQuestCmd>().run(2021);
    play.run("wait 0.3", "network late 0");
    play.login();
    play.run("wait 60", "farm");
    EXPECT_TRUE(play.quests().isCompleteQuest(2021));
}
