/*
 * Sends sheep to eat the crops of other farms, and deals with the sheep that others have sent.
 * Village loads a farm with thieves already on it, and its helpers visit, tap and steal as a
 * player would. The tests compare the list of the farm on screen with the owner's own list, since
 * a stealing sheep has to be right in both. Many of them hold back an answer or move the clock
 * between two taps, to see what happens while a meal, a kick or a question is still under way.
 */
#include "Play.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/features/stealing/VuverirozuvPopupMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/pets/PetStockCommands.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/FriendThumb.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/farm/FarmFacade.h"

using namespace game;
using common::FieldState;
using common::PetState;
using Lanholm::PetKey;

namespace {

constexpr int GOLD = 6, MINA = 501, SORA = 502;
// POPUP stops in the middle of a node's name, so POPUP + "OkBtn" names
// VuverirozuvPopupUI/VuverirozuvPopupOkBtn. CARD stops after the slash and takes a whole name.
const std::string POPUP = "VuverirozuvPopupUI/VuverirozuvPopup", CARD = "PetStateInfoPopupUI/";

struct Village : Play {
    explicit Village(const std::string& plan = "tests/plans/thieves.json")
        : Play(plan) {}

    // Waits for the command and for the loading screen, since a tap while either is under way
    // wouldn't reach the friend's field.
    void visit(int userId) {
        use<LoadFriendDataCmd>().run(userId);
        until([&] { return !use<LoadFriendDataCmd>().running() && !driver.sees("LoadingScreenUI"); });
        wait(1);
    }
    // Brings the field into view first, then lets go of the camera so that it doesn't stay tied to
    // the field.
    void tapField(int fieldId) {
        app.farm().setCameraFocusOnObject(app.farm().getSlot(fieldId));
        app.farm().releaseCameraFocusOn();
        run("tap object field " + std::to_string(fieldId), "wait 1");
    }
    // With the first sheep of the list.
    void steal(int fieldId) {
        tapField(fieldId);
        run("tap FriendFarmPopupUI/fwDqShopinst371", "tap FriendFarmPopupUI/fwDqinst406", "wait 0.5");
    }

    PetKey mine(int petId = 0) const { return {account.userId, 1, petId}; }
    // Searches the farm that is being shown, so it gives null for a sheep that is elsewhere. Look
    // a player's own sheep up in OwnerPetListProxy when it may be away.
    const PetInstanceInfo* onScreen(const PetKey& pet) { return use<CurrentPetListProxy>().find(pet); }
    // The field has to exist on the farm on screen; there is no check for a missing one.
    FieldState stateOfField(int fieldId) { return use<CurrentFieldListProxy>().getField(fieldId)->state; }
};

}

TEST(Stealing, AHungrySheepEatsAFriendsCropAndIsBroughtHome) {
    Village play;
    play.visit(MINA);
    play.tapField(0);
    play.run("tap FriendFarmPopupUI/fwDqShopinst371");
    // The missing arrows mark the ends of the list: no way back from the first page, and no way on
    // from the second.
    EXPECT_FALSE(play.driver.sees("FriendFarmPopupUI/FW_friendList_prev_btn"));
    play.run("tap FriendFarmPopupUI/FW_friendList_next_btn");
    EXPECT_FALSE(play.driver.sees("FriendFarmPopupUI/FW_friendList_next_btn"));
    EXPECT_FALSE(play.driver.sees("FriendFarmPopupUI/fwDqFeedSheepSlot2"));
    play.run("tap FriendFarmPopupUI/fwDqSheepLabel1", "wait 1");
    const PetKey thief = play.mine(4);
    ASSERT_TRUE(play.onScreen(thief));
    EXPECT_TRUE(play.shows("Guestのしずく"));

    play.tapField(0);
    // While the sheep eats, the button that brings it home is shown disabled. The loop below waits
    // for the enabled one, which comes with the end of the meal.
    EXPECT_TRUE(play.driver.sees(CARD + "fw_QVN_pet_do_disable_btn"));
    EXPECT_FALSE(play.driver.sees(CARD + "passEatButton"));
    play.until([&] { return play.driver.sees(CARD + "fw_QVN_pet_do_btn"); });
    play.run("tap " + CARD + "fw_QVN_pet_do_btn", "wait 2");
    EXPECT_FALSE(play.onScreen(thief));
    const PetRecord& home = *play.use<OwnerPetListProxy>().find(thief);
    EXPECT_EQ(home.currentUserId, play.account.userId);
    EXPECT_EQ(home.woolGrowingTime, 600);

    play.use<FriendApProxy>().update({}); // the day's meals are eaten
    play.tapField(1);
    EXPECT_TRUE(play.driver.sees("FriendFarmPopupUI/friendFarmNoMoreSteal"));
}

TEST(Stealing, TheSheepKeepTheirPlacesWhileThePlayerChooses) {
    Village play(R"({"base": "tests/plans/thieves.json", "items": [[104, 1]], "pets": [
        {"adult": true, "passFeedComplete": 9, "passTouch": 9999},
        {"adult": true, "passFeedComplete": 9}, {"adult": true, "passFeedComplete": 9}]})");
    // Fetches the record anew at each call, so the loop below sees the sheep's mood change.
    const auto sheep = [&](int petId) { return *play.use<OwnerPetListProxy>().find(play.mine(petId)); };
    play.visit(MINA);
    play.tapField(0);
    play.run("tap FriendFarmPopupUI/fwDqShopinst371");
    play.until([&] { return play.use<PetRules>().isAngry(sheep(0)); }); // a new list wouldn't offer this one
    ASSERT_TRUE(play.ask(FeedItemCmd(sheep(1), 104)).ok());             // by the player's other device
    // The second place still belongs to sheep 1, although sheep 0 has become angry. Had the list
    // closed the gap, this tap would have sent sheep 2 and no message would come.
    play.run("wait 2", "tap FriendFarmPopupUI/fwDqinst407", "wait 1");
    EXPECT_TRUE(play.shows("ようすが変わっていて"));
    play.run("tap MessageBoxUI/FW_MessageBox_confirm");

    play.steal(0);
    EXPECT_TRUE(play.onScreen(play.mine(2))) << "the only one that can go now";

    play.use<FriendFarmPopupProxy>().show(FriendFarmPopupProxy::POPUP_STATE_FRIENDFARM_STEAL_WINDOW, 1);
    play.run("tap FriendFarmPopupUI/fwDqShopinst371", "clock 7200", "wait 2");
    EXPECT_FALSE(play.driver.sees("FriendFarmPopupUI")) << "the crop has withered";
}

TEST(Stealing, NoSecondTheftIsOfferedBeforeTheFirstIsAnswered) {
    Village play;
    play.visit(MINA);
    // Holds the answer back for four seconds, so the tap on field 1 falls between the request and
    // its answer.
    play.run("network late 4");
    play.steal(0);
    play.tapField(1);
    EXPECT_FALSE(play.driver.sees("FriendFarmPopupUI"));
    play.wait(4);
    ASSERT_TRUE(play.onScreen(play.mine()));
    play.tapField(1);
    EXPECT_TRUE(play.driver.sees("FriendFarmPopupUI/friendFarmNoMoreSteal"));
}

TEST(Stealing, ATapSaysWhyACropCannotBeStolen) {
    Village play;
    play.visit(MINA);
    // On Mina's farm the reason comes as a message. For the two hosts further down it is a notice
    // inside the popup, which has a button of its own to close it.
    for (const auto& [fieldId, why] : {std::pair(3, "TXT_DONT_STEAL_SLOT"), {4, "TXT_WOLFDECO_WARNING"}}) {
        play.tapField(fieldId);
        EXPECT_TRUE(play.says(why)) << why;
        play.run("farm");
    }
    for (const auto& [host, why] :
         {std::pair(503, "friendFarmCantStealOrHelp"), {504, "friendFarmCantStealNotYetFriend"}}) {
        play.visit(host);
        play.tapField(0);
        EXPECT_TRUE(play.driver.sees(std::string("FriendFarmPopupUI/") + why)) << why;
        play.run("tap FriendFarmPopupUI/cautionPopupButton");
    }
}

TEST(Stealing, HoneyHoldsTheThiefTenTimesAsLong) {
    Village play;
    play.visit(MINA);
    play.steal(1);
    EXPECT_TRUE(play.says("TXT_SUFFER_HONEY"));
    // After 185 and 3 seconds the sheep must still be eating, and 15 and 3 more must have ended
    // the meal. That places the end near 200 seconds.
    play.run("farm", "clock 185", "wait 3");
    EXPECT_EQ(play.onScreen(play.mine())->state, PetState::EAT);
    // The owner's list has to agree with the farm on screen, or the sheep would seem free at home.
    EXPECT_EQ(play.use<OwnerPetListProxy>().find(play.mine())->state, PetState::EAT);
    play.run("clock 15", "wait 3", "tap object pet " + play.mine().text, "wait 2");
    EXPECT_FALSE(play.onScreen(play.mine()));
}

TEST(Stealing, PepperSendsTheThiefHomeWithoutItsWool) {
    Village play;
    play.visit(MINA);
    play.steal(2);
    play.wait(6);
    EXPECT_TRUE(play.says("TXT_SUFFER_HOT"));
    EXPECT_FALSE(play.onScreen(play.mine()));
    // The crop is still ripe: a thief driven off by pepper hasn't eaten it.
    EXPECT_EQ(play.stateOfField(2), FieldState::BEARED);

    play.run("farm");
    play.login();
    play.run("until " + POPUP + "CaughtUp", "wait 1");
    EXPECT_TRUE(play.shows("ももの毛"));
    EXPECT_EQ(play.onScreen(play.mine())->woolGrowingTime, 0);
    EXPECT_EQ(play.onScreen(play.mine())->wish, PetWishType::HEAL);
    play.run("tap " + POPUP + "OkBtn", "wait 1");
    // The second login shows that the news is told once and doesn't return after OkBtn.
    play.login();
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI"));
}

TEST(Stealing, PepperAlsoBurnsTheThiefOfAPlayerWhoHasGoneHome) {
    Village play;
    play.visit(MINA);
    play.steal(2);
    play.login();
    // Waits for the sheep in the list and in the farm's scene, because the wish is read from the
    // one and the movement from the other.
    play.until([&] { return play.onScreen(play.mine()) && play.app.farm().getPet(play.mine()); });
    play.wait(1);
    EXPECT_EQ(play.onScreen(play.mine())->wish, PetWishType::HEAL);
    EXPECT_EQ(play.app.farm().getPetAction(play.mine()), Lanholm::PET_ACTION_STATE_PAIN);
}

TEST(Stealing, ARefusedMealSpringsNoTrap) {
    Village play;
    play.visit(MINA);
    play.tapField(1);
    play.run("tap FriendFarmPopupUI/fwDqShopinst371");
    // Another sheep takes the crop through a direct request while the list is open, so the tap
    // below comes too late and is refused. Field 1 is the one with honey, and its message may
    // follow just an accepted meal.
    ASSERT_TRUE(play.ask(FeedPetCmd(*play.use<OwnerPetListProxy>().find(play.mine(1)),
                                    *play.use<CurrentFieldListProxy>().getField(1), ""))
                    .ok()); // another is quicker
    play.run("tap FriendFarmPopupUI/fwDqinst406", "wait 1");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_FALSE(play.says("TXT_SUFFER_HONEY"));
}

TEST(Thieves, AVisitorReportsOneOnce) {
    Village play;
    play.visit(MINA);
    const PetKey thief(SORA, 1, 1);
    play.tapField(5);
    play.run("tap " + POPUP + "OkBtn", "wait 1");
    EXPECT_EQ(play.onScreen(thief)->stealState, common::PetStealState::REPORTED);
    // The report has been made, so a second tap on the same sheep must not ask again.
    play.run("tap object pet " + thief.text, "wait 1");
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI"));
}

TEST(Thieves, TheOwnerKicksAReportedOneAndLearnsWhoToldThem) {
    Village play;
    const PetKey thief(MINA, 1, 0);
    play.tapField(0);
    EXPECT_TRUE(play.shows("ミナさんのひつじ"));
    // The answer to the kick arrives while the shop is open. The news has to wait there and appear
    // once the player is back on the farm.
    play.run("network late 0.9", "tap " + POPUP + "NoBtn", "menu shop", "wait 4");
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI")) << "they are at the shop meanwhile";
    play.run("farm until " + POPUP + "ReportComplete", "wait 2");
    EXPECT_TRUE(play.shows("ソラさんが"));
    EXPECT_FALSE(play.onScreen(thief));
    // The kick came before the end of the meal, so the crop is kept.
    EXPECT_EQ(play.stateOfField(0), FieldState::BEARED);
}

TEST(Thieves, WhileOneIsKickedThePlayerGoesOnAndHearsOfItLater) {
    Village play;
    play.tapField(0);
    play.run("network late 4", "tap " + POPUP + "NoBtn", "menu mail", "wait 1");
    EXPECT_TRUE(play.driver.sees("RequestWindowUI"));
    play.run("tap RequestWindowUI/request_window_close_btn_2");
    // The sheep is still on the field, as the answer to the kick is four seconds late. Tapping it
    // must not bring the question back.
    play.tapField(0);
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI")) << "the question has been answered";
    play.run("network late 0");
    // The news belongs to the player's own farm, so it stays away during the visit and comes after
    // the return.
    play.visit(MINA);
    play.wait(3);
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI"));
    play.run("menu home", "farm until " + POPUP + "ReportComplete");
}

TEST(Thieves, NobodyIsAskedAgainWhileTheirAnswerIsUnderWay) {
    constexpr int WITCH = -1;
    // The sign of host picks the way there: 0 stays on the player's own farm, a positive number is
    // a friend and a negative one an NPC.
    for (const auto& [host, fieldId] : {std::pair(0, 0), {MINA, 5}, {WITCH, 2}}) {
        Village play;
        if (host > 0) play.visit(host);
        if (host < 0) play.use<NpcFarmVisitCmd>().run(host);
        play.wait(5);
        play.tapField(fieldId);
        // The wait before the tap matters on the player's own farm, where OkBtn ignores a tap that
        // comes too soon after the question opens. The second tap on the field then falls within
        // the three seconds the answer is late.
        play.run("wait 3", "network late 3", "tap " + POPUP + "OkBtn");
        play.tapField(fieldId);
        EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI")) << "on farm " << host;
    }
}

TEST(Thieves, ARowThatHitsOneLeavesItToTheNextTap) {
    const struct {
        InputModeProxy::Mode row;
        PetKey thief;
        // The two thieves open different windows: Mina's sheep brings up the question, Sora's its
        // card. Each has its own button for the kick.
        std::string button;
    } CASES[] = {{InputModeProxy::HARVEST_TARGET_SELECT, {MINA, 1, 0}, POPUP + "NoBtn"},
                 {InputModeProxy::CLEAN_TARGET_SELECT, {SORA, 1, 0}, CARD + "fw_QVN_friend_pet_btn"}};
    for (const auto& [row, thief, button] : CASES) {
        // Friend 501 has revived a crop, and hasn't been thanked yet.
        Village play(R"({"base": "tests/plans/thieves.json",
                         "requests": [{"senderId": 501, "requestType": "help_1_1"}]})");
        play.use<InputModeProxy>().update(row);
        // Queues a window that has to wait until the thief is dealt with; the last check of the
        // loop sees it open.
        play.use<LevelUpWindowMediator>().announce();
        play.run("tap object pet " + thief.text, "wait 1");
        // The first tap just ends the row and puts the input mode back to its default. It takes
        // the second one to open a window.
        EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::DEFAULT}));
        EXPECT_FALSE(play.driver.sees(button)) << "a tap on the row's next field could give the crop away";
        play.run("tap object pet " + thief.text, "wait 1", "tap " + button, "wait 8");
        EXPECT_FALSE(play.onScreen(thief)) << button;
        EXPECT_TRUE(play.use<LevelUpWindowMediator>().isOpen()) << "what has waited comes";
    }
}

TEST(Thieves, AnNpcRemembersReportsAndPaysForTheOneItKicks) {
    Village play;
    const auto visitNpc = [&] {
        play.use<NpcFarmVisitCmd>().run(-1);
        play.wait(5);
    };
    visitNpc();
    // The two fields lead to different forms of the popup, and both are answered with OkBtn.
    for (const auto& [fieldId, form] : {std::pair(3, "FindThiefNpcFarmAllow"), {2, "FindThiefNpcFarmKick"}}) {
        play.tapField(fieldId);
        EXPECT_TRUE(play.driver.sees(POPUP + form)) << form;
        play.run("tap " + POPUP + "OkBtn", "wait 2");
    }
    EXPECT_TRUE(play.says("TXT_COMPLETE_REPORT"));
    play.run("farm");

    // Read before the logins, so a reward paid for each of them would show as 200 instead of 100.
    const auto gold = play.serverItems(GOLD);
    play.login();
    play.login(); // the popup of the first login still waits
    play.run("until " + POPUP + "Reward", "wait 1");
    EXPECT_FALSE(play.shows("Ghost"));
    play.run("tap " + POPUP + "OkBtn", "wait 1");
    EXPECT_EQ(play.serverItems(GOLD), gold + 100);
    EXPECT_FALSE(play.use<VuverirozuvPopupMediator>().isExistInQueue()) << "and no second thanks";
    visitNpc();
    // Counts the sheep that still show an alert. Both were reported on the first visit, so a new
    // visit must find none.
    EXPECT_EQ(std::ranges::count(play.use<CurrentPetListProxy>().getList(), PetWishType::ALERT,
                                 &PetInstanceInfo::wish),
              0);
}

TEST(Thieves, TheQuestionDoesNotFollowALinkToAnotherFarm) {
    Village play;
    play.use<NpcFarmVisitCmd>().run(-1);
    play.wait(5);
    play.tapField(2);
    ASSERT_TRUE(play.driver.sees(POPUP + "FindThiefNpcFarmKick"));
    play.run("visit mina", "wait 5");
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI"));
}

TEST(Thieves, ATapOnOneAtItsMealOpensItsCardAndShowsItsOwnerForAWhile) {
    Village play;
    const auto thief = play.app.farm().getPet({SORA, 1, 0});
    // The text is the key of the thief above: owner 502, then 1 and 0.
    play.run("tap object pet 502_1_0", "wait 1");
    EXPECT_TRUE(play.driver.sees(CARD + "fw_QVN_friend_pet_btn"));
    // The picture is still there about 4.5 seconds after the tap and gone after 6, so its time
    // ends between the two.
    play.wait(3.5);
    EXPECT_TRUE(FriendThumb::find(thief));
    play.wait(1.5);
    EXPECT_FALSE(FriendThumb::find(thief));
}

TEST(Thieves, TheyTakeNoBedOfTheFarmsOwnSheep) {
    Play play(
        R"({"level": 10, "decos": [{"decoTypeId": 1}], "fields": [{"state": "beared", "cropTypeId": 110}],
        "pets": [{}, {}, {}, {"inInventory": true}], "others": [{"pets": [{}]}],
        "thefts": [{"owner": 501, "fieldId": 0}]})");
    // Three of the player's sheep are on the farm and one is in the inventory. The thief makes a
    // fourth on the grass, but if it were counted the sign would read 4/4 and the sheep from the
    // inventory would find no room.
    EXPECT_TRUE(play.shows("3/4"));
    EXPECT_TRUE(play.ask(TakePetCmd(play.use<OwnerStockPetListProxy>().getList().front())).ok());
}

TEST(Thieves, NothingComesByItselfWhileThePlayerIsAfterOne) {
    Village play;
    const auto& popups = play.use<PopupWindowManager>();
    play.wait(3);
    ASSERT_TRUE(popups.isFarmBare());
    // A tap that hits nothing may have been aimed at a thief. It holds waiting popups back for
    // more than two seconds and less than four.
    play.driver.tap(engine::Point{240, 20}); // beside everything
    play.wait(2);
    EXPECT_FALSE(popups.isFarmBare());
    play.wait(2);
    EXPECT_TRUE(popups.isFarmBare());

    play.use<MessageBox>().tell("LACK_ITEM");
    // Checked after 0.1 seconds, when a hold caused by the tap would still be in force.
    play.run("double tap MessageBoxUI/FW_MessageBox_confirm", "wait 0.1");
    EXPECT_TRUE(popups.isFarmBare()) << "a tap that closes a window isn't one after a thief";
}

TEST(Thieves, AQuestionAboutOneEndsWithItsMeal) {
    Village play;
    play.tapField(0);
    EXPECT_TRUE(play.driver.sees(POPUP + "NoBtn"));
    // Thirty seconds are longer than the meal, and the open question has to close by itself.
    play.wait(30);
    EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI"));
}

TEST(Thieves, OneThatFinishedDuringASceneCanBeSentHome) {
    Village play;
    const PetKey thief(SORA, 1, 0);
    auto& effects = play.use<EffectStateProxy>();
    // The scene is on before the server's clock moves, so the end of the meal reaches the game
    // while the scene is running. Once it is over, the sheep must still get the wish that lets it
    // be sent home.
    effects.setEffect({EffectStateProxy::LEVEL_UP});
    play.run("server clock 3600");
    play.ask(UpdatePetCmd(*play.onScreen(thief))); // its owner, who stands on the farm, asks first
    play.until([&] { return play.stateOfField(1) == FieldState::DONE; });
    effects.setEffect({});
    play.wait(3);
    EXPECT_EQ(play.onScreen(thief)->wish, PetWishType::RETURN);
}

TEST(Thieves, AHelpersPictureDoesNotHideTheirSign) {
    // Left open after its last comma, so that each farm adds its own helper and closes the object
    // itself.
    const std::string crop = R"("fields": [{"x": 8, "y": 8, "state": "beared", "cropTypeId": 112, )";
    Play play(R"({"level": 20, )" + crop + R"("helpFriendUserId": 501}], "others": [
        {"link": "accept", "level": 12, )" +
              crop + R"("helpFriendUserId": 1001}], "pets": [{"adult": true}]},
        {"link": "accept", "pets": [{"adult": true, "helpFriendUserId": 1001}]}],
        "thefts": [{"owner": 501, "fieldId": 0}, {"owner": 502, "host": 501, "fieldId": 0}]})");
    // The picture of the helper stands on the same field as the thief. Its button must open the
    // thief's card here and the question on Mina's farm.
    play.run("tap FriendThumbUI/dummyButton", "wait 1");
    EXPECT_TRUE(play.driver.sees(CARD + "fw_QVN_friend_pet_btn"));

    play.run("farm");
    play.use<LoadFriendDataCmd>().run(MINA);
    play.wait(5);
    EXPECT_FALSE(FriendThumb::find(play.app.farm().getPet({SORA, 1, 0})));
    play.run("tap FriendThumbUI/dummyButton", "wait 1");
    EXPECT_TRUE(play.driver.sees(POPUP + "FindThief"));
}

TEST(Thieves, AKickThatFailsLetsThePopupQueueGoOn) {
    // The two troubles fail in different ways: without a network no answer comes, while with the
    // server's clock an hour ahead there is no meal left to interrupt.
    for (const char* trouble : {"network off", "server clock 3600"}) { // the second ends the meal
        Village play;
        play.tapField(0);
        play.run(trouble, "tap " + POPUP + "NoBtn", "until MessageBoxUI", "wait 2", "network on");
        EXPECT_FALSE(play.driver.sees("VuverirozuvPopupUI")) << trouble;
        play.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 3");
        // A popup left in the queue would block those behind it, so it has to be gone once the
        // message is confirmed.
        EXPECT_FALSE(play.use<VuverirozuvPopupMediator>().isExistInQueue()) << trouble;
    }
}

TEST(Thieves, TheCardKicksOneUnlessItIsAllowedAndSendsItHomeAfterItsMeal) {
    Village play;
    const PetKey allowed(MINA, 1, 0), kicked(SORA, 1, 0);
    play.tapField(1);
    play.run("tap " + CARD + "fw_QVN_friend_pet_btn", "wait 3");
    EXPECT_FALSE(play.onScreen(kicked));

    play.tapField(0);
    // This tap comes a second after the question opened and must have no effect. The next OkBtn,
    // three seconds later, counts and allows the sheep to stay.
    play.run("tap " + POPUP + "OkBtn", "wait 3");
    EXPECT_TRUE(play.driver.sees(POPUP + "OkBtn")) << "that tap was meant for the next field of a row";
    play.run("tap " + POPUP + "OkBtn", "wait 1");
    play.tapField(0);
    // Allowing the sheep has taken the kick away: the disabled button answers with a message and
    // changes nothing.
    play.run("tap " + CARD + "fw_QVN_friend_pet_btn_disable");
    EXPECT_TRUE(play.says("CANNOT_PET_KICK_TXT"));
    play.run("tap MessageBoxUI/FW_MessageBox_confirm", "tap " + CARD + "nextButton");
    EXPECT_TRUE(play.driver.sees(CARD + "ownerPetInfo"));
    // An hour ends the meal, and the button that was disabled now sends the sheep home.
    play.run("tap " + CARD + "prevButton", "clock 3600", "wait 3", "tap " + CARD + "fw_QVN_friend_pet_btn",
             "wait 2");
    EXPECT_FALSE(play.onScreen(allowed));
    // Nobody stopped this meal, so the crop is used up, unlike after a kick.
    EXPECT_EQ(play.stateOfField(0), FieldState::DONE);
}

TEST(Thieves, AKickSavesTheCropAlsoWhenTheMealEndsUnderTheFinger) {
    Village play;
    const PetKey thief(SORA, 1, 0);
    play.tapField(1);
    // The card was opened during the meal and stays open as it ends. The tap follows at once, and
    // it still has to count as a kick that keeps the crop.
    play.until([&] { return play.onScreen(thief)->state != PetState::EAT; });
    play.run("tap " + CARD + "fw_QVN_friend_pet_btn", "wait 3");
    EXPECT_FALSE(play.onScreen(thief));
    EXPECT_EQ(play.stateOfField(1), FieldState::BEARED);
}
