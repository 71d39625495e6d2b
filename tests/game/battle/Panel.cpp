/*
 * Plays the battle panel through its screen: a simulated player taps slots, cells and buttons, and
 * the tests read labels, client lists and the server's state. Trainer builds the farm from a JSON
 * plan and opens the panel in its constructor, so a test begins with the panel on screen. Saved
 * teams are read by asking the server again, which shows that a choice was stored and not merely
 * displayed. The training tests also compare the gold and candies that the server still counts.
 */
#include "Play.h"
#include "common/records/Item.h"
#include "common/rules/Battle.h"
#include "game/features/battle/CharmBattlePopupUIMediator.h"
#include "game/features/battle/TeamCommands.h"
#include "game/hud/MainUI.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/MessageBox.h"

using namespace game;
using namespace common::ItemType;

namespace {

// Steps in the form that run() takes: a verb, then the screen and the id of the node in it.
constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr const char* TRAIN = "tap CharmBattlePopupUI/ct_startTraining_btn";
constexpr const char* CLOSE = "tap CharmBattlePopupUI/closeBtn";

// A player on the main panel. Pets 0 to 3 are adults on the farm, 4 is a lamb, 5 an adult in the stock.
struct Trainer : Play {
    // The members are pasted unchanged into the plan's JSON object, so they must be complete,
    // without outer braces or a closing comma. The level goes to pet 5 alone, the one in the
    // stock.
    explicit Trainer(const std::string& members, int level = 1)
        : Play(R"({"level": 10, "decos": [{"decoTypeId": 3, "x": 1, "y": 1}], "pets": [
                   {"adult": true}, {"adult": true}, {"adult": true}, {"adult": true}, {},
                   {"adult": true, "inInventory": true, "charmBattleLevel": )" +
               std::to_string(level) + "}], " + members + "}") {
        run("link ui://battle", "wait 1");
    }

    CharmBattlePetInfoListProxy& standing() { return use<CharmBattlePetInfoListProxy>(); }
    Layout& popup() { return use<CharmBattlePopupUIMediator>().layout(); }
    std::string inPopup(const char* id) { return std::string(popup().getComponent(id)->text()); }
    std::string onPanel(const char* id) { return std::string(use<MainUI>().getComponent(id)->text()); }
    std::string inBox(const char* id) {
        return std::string(use<MessageBox>().layout().getComponent(id)->text());
    }
    // A hidden box says nothing, because its visibility is tested before its text is read. Just
    // the start of the text is compared, so whatever follows the localized string does not matter.
    bool says(const char* key) {
        return use<MessageBox>().isVisible() &&
               inBox("FW_MessageBox_txt").starts_with(use<LocalizeManager>().getString(key));
    }

    // Taps the middle of the box in world coordinates, so the place of the layout on the screen
    // does not matter. The second afterwards lets the popup open, close or turn its page before
    // the next step.
    void tapBox(const Layout& layout, const std::string& id) {
        const auto box = layout.getComponent(id);
        driver.tap(box->toWorld(box->box().center()));
        wait(1);
    }
    void tapSlot(int slot) { tapBox(use<MainUI>(), "battleSheep_Layer" + std::to_string(slot)); }
    // Cells count from 1, so cell 1 is fwDqinst406. A page holds four: with the candidates 0, 1,
    // 2, 3 and 5, cell 4 is pet 3, and pet 5 is cell 1 of the next page.
    void pick(int cell) { tapBox(popup(), "fwDqinst" + std::to_string(405 + cell)); }
    // Comes from a new ranking request, so a selection that exists just in the client does not
    // show up here.
    std::string savedTeam() {
        return ask(getCharmBattleRankingCmd())["updatedCharmBattle"].get<std::string>("petList");
    }

    // The labels of that id in the ranking, from the top.
    std::vector<std::string> column(const char* id) {
        // World y grows upward, so the greatest key is the top row. Two labels at the same height
        // would replace each other, so the id must occur once in a row.
        std::map<float, std::string, std::greater<>> byHeight;
        // A std::function, because the lambda has to call itself. A hidden label is left out, but
        // its children are still searched.
        const std::function<void(const engine::Node&)> collect = [&](const engine::Node& node) {
            if (node.id() == id && node.shown()) byHeight[node.toWorld({0, 0}).y] = node.text();
            for (const auto& child : node.children()) collect(*child);
        };
        collect(*use<MainUI>().getComponent("battleScoreList"));
        std::vector<std::string> texts;
        for (const auto& [height, text] : byHeight) texts.push_back(text);
        return texts;
    }
};

TEST(BattlePanel, TheFirstSelectionLeadsThroughAllSlotsAndSavesOnlyAFullTeam) {
    Trainer play(R"("battle": {})");
    // Slot 1 has no pet yet, so there is nothing to train and no popup opens.
    play.run("tap MainUI/cb_training_btn1", "wait 1");
    EXPECT_FALSE(play.driver.sees("CharmBattlePopupUI"));

    // The selection fills the team from the first slot whichever slot was tapped: slot 3 here and
    // slot 2 below both begin with the first pet.
    play.tapSlot(3);
    play.pick(1);
    play.pick(2);
    EXPECT_EQ(play.standing().getBattlePetList(), "0,1");
    play.run(CLOSE, "wait 1");
    // Closing the popup after two of three choices drops them both.
    EXPECT_EQ(play.standing().getListN(), 0);

    play.tapSlot(2);
    play.pick(3);
    play.pick(3); // taken
    // The prompt still asks for the second pet, so the repeated tap on pet 2 did not count.
    EXPECT_EQ(play.inPopup("charmBattle_txt"),
              play.use<LocalizeManager>().getString("CHARM_BATTLE_SELECTNUM_2"));
    EXPECT_FALSE(play.popup().isVisible("prev_btn"));
    play.run("tap CharmBattlePopupUI/next_btn", "wait 1");
    EXPECT_FALSE(play.popup().isVisible("next_btn"));
    play.pick(2); // empty: the lamb is no candidate
    // On the second page cell 1 is pet 5. The choice leads back to the first page, so the same
    // cell then means pet 0 and the team becomes 2, 5, 0.
    play.pick(1);
    play.pick(1);
    EXPECT_FALSE(play.driver.sees("CharmBattlePopupUI"));
    EXPECT_EQ(play.savedTeam(), "2,5,0");
}

TEST(BattlePanel, TheFirstTeamIsChosenBriskly) {
    Trainer play(R"("battle": {})");
    // Taps at fixed points, a slot and then three cells, 0.4 seconds apart instead of the full
    // second that tapBox() waits. A drag that ends where it began serves as the tap.
    for (const engine::Point at : {engine::Point{293, 198}, {105, 170}, {195, 170}, {285, 170}}) {
        play.driver.drag(at, at);
        play.wait(0.4);
    }
    EXPECT_EQ(play.savedTeam(), "0,1,2");
}

TEST(BattlePanel, TheFirstSelectionGoesOnOverMidnight) {
    Trainer play(R"("battle": {"freeBattles": 0})");
    play.tapSlot(1);
    play.pick(1);
    play.pick(2);
    // A day passes between the second and the third choice. The new day refreshes the panel to 5
    // free battles, and this must not discard the two pets already chosen.
    play.run("clock 86400", "wait 2");
    play.pick(3);
    EXPECT_EQ(play.savedTeam(), "0,1,2");
    EXPECT_EQ(play.onPanel("battleCount_txt"), "5 / 5");
}

TEST(BattlePanel, WithASavedTeamOneChoiceSwapsOrReplaces) {
    Trainer play(R"("battle": {"team": [0, 1, 2]})");
    const struct {
        int slot, cell;
        const char* team;
    } choices[] = {{1, 3, "2,1,0"}, {2, 4, "2,3,0"}, {3, 1, "2,3,0"}};
    for (const auto& [slot, cell, team] : choices) {
        play.tapSlot(slot);
        play.pick(cell);
        EXPECT_FALSE(play.driver.sees("CharmBattlePopupUI"));
        EXPECT_EQ(play.savedTeam(), team);
    }
}

TEST(BattlePanel, APopupEndsWithALostConnectionAndTheNextChoiceCounts) {
    Trainer play(R"("battle": {"team": [0, 1, 2]})");
    play.tapSlot(3);
    play.run("network off");
    // This choice is made without a network and must not reach the team. After the message the
    // popup is gone, and the same choice made again is the one that is saved.
    play.pick(4);
    play.run("network on", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 3");
    EXPECT_FALSE(play.driver.sees("CharmBattlePopupUI"));
    play.run("farm", "link ui://battle", "wait 1");
    play.tapSlot(3);
    play.pick(4);
    EXPECT_EQ(play.savedTeam(), "0,1,3");
}

TEST(BattlePanel, RankingsShowTheBestFirst) {
    Trainer play(R"("battle": {"team": [0, 1, 2], "score": 490, "freeBattles": 7}, "others": [
        {"pets": [{"adult": true}], "battle": {"team": [0], "score": 90}},
        {"pets": [{"adult": true}], "battle": {"team": [0], "score": 1000}},
        {}])");
    // The friend list is filled by hand with the ids of the three other players, so that the
    // friend ranking has someone to show.
    play.use<FriendInfoListProxy>().update({{501}, {502}, {503}});
    EXPECT_EQ(play.onPanel("rank_label"), "上位 3% / スコア 490");
    EXPECT_EQ(play.onPanel("battleCount_txt"), "7 / 5");
    EXPECT_EQ(play.column("battleScore_txt").at(1), "スコア 500");

    play.run("tap MainUI/battleScoreList#-20", "tap MainUI/cb_friendRank_btn", "wait 1");
    using Texts = std::vector<std::string>;
    // The player is ranked among the friends, and the friend without any battle comes last with a
    // score of 0.
    EXPECT_EQ(play.column("battleScore_txt"), (Texts{"スコア 1000", "スコア 490", "スコア 90", "スコア 0"}));
    EXPECT_EQ(play.column("battleRankNum"), (Texts{"1", "2", "3", "4"}));
    play.run("tap MainUI/cb_topRank_btn", "wait 1");
    EXPECT_EQ(play.column("battleRankNum").at(0), "1");
}

TEST(BattlePanel, ANewDayBringsItsFreeBattlesWhileThePanelIsOpen) {
    Trainer play(R"("battle": {"team": [0, 1, 2], "freeBattles": 0})");
    EXPECT_EQ(play.onPanel("battleCount_txt"), "0 / 5");
    play.run("clock 86400", "wait 3");
    EXPECT_EQ(play.onPanel("battleCount_txt"), "5 / 5");
}

TEST(BattlePanel, TopPercent) {
    // Rank, number of players, expected percent. Rank 3 of 50 gives 3 and not 6, rank 7 of 1000 is
    // rounded up from 0.7 to 1, and without a rank or without players the result is 0.
    constexpr int CASES[][3] = {{3, 50, 3}, {7, 50, 7}, {7, 1000, 1}, {150, 1000, 15}, {5, 0, 0}, {0, 30, 0}};
    for (const auto& [rank, players, percent] : CASES)
        EXPECT_EQ(common::topPercent(rank, players), percent) << rank << " of " << players;
}

TEST(BattlePanel, AnAnswerLeavesWhatItDoesNotName) {
    Trainer play(R"("battle": {"team": [0, 1, 2], "score": 490})");
    // A copy, so the comparison at the end is with the list as it was before the answer. The size
    // is asserted because two empty lists would be equal as well.
    const std::vector<Id> today = play.standing().getTodayCharmPetList();
    ASSERT_EQ(today.size(), 3u);
    getCharmBattleRankingCmd().beforeDispatch(play.game, *Answer::decode(R"({"state": "ok"})"));
    EXPECT_EQ(play.standing().getBattlePoint(), 490);
    EXPECT_EQ(play.standing().getMyRanking(), 2);
    EXPECT_EQ(play.standing().getTodayCharmPetList(), today);
}

TEST(BattlePanel, TheLinkCountsForTheQuestThatIntroducesIt) {
    // The constructor follows the link, so the action must have been counted once by the time the
    // test looks.
    Trainer play(R"("questsDoing": [371])");
    EXPECT_TRUE(play.driver.sees("MainUI/CharmBattleMain"));
    EXPECT_EQ(play.use<UserActionProxy>().getActionNum(203), 1);
}

TEST(BattlePanel, TheStartIsFreeOrForATicketOrForCandies) {
    // A free battle goes first and leaves the ticket alone, then a ticket, then 5 candies. One pet
    // is enough to start, an empty team is not. With 4 candies the question is still asked, but
    // agreeing ends in a message and the candies stay.
    const struct {
        const char* team;
        int freeBattles, tickets, candies;
        const char *question, *screen;
        int ticketsLeft, candiesLeft;
    } cases[] = {
        {"[]", 5, 1, 5, nullptr, "MessageBoxUI/type1", 1, 5},
        {"[0]", 1, 1, 5, nullptr, "CharmBattleInGameUI", 1, 5},
        {"[0, 1, 2]", 0, 1, 0, "CHARM_BATTLE_CASH_START2", "CharmBattleInGameUI", 0, 0},
        {"[0, 1, 2]", 0, 0, 5, "CHARM_BATTLE_CASH_START", "CharmBattleInGameUI", 0, 0},
        {"[0, 1, 2]", 0, 0, 4, "CHARM_BATTLE_CASH_START", "MessageBoxUI/type1", 0, 4},
    };
    for (const auto& one : cases) {
        std::ostringstream plan;
        plan << R"("battle": {"team": )" << one.team << R"(, "freeBattles": )" << one.freeBattles
             << R"(}, "items": [[13, )" << one.tickets << "], [8, " << one.candies << "]]";
        SCOPED_TRACE(plan.str());
        Trainer play(plan.str());
        play.run("tap MainUI/battleStart_btn", "wait 1");
        if (one.question) {
            EXPECT_TRUE(play.says(one.question));
            play.run(YES, "wait 1");
        }
        EXPECT_TRUE(play.driver.sees(one.screen));
        EXPECT_EQ(play.serverItems(BATTLETICKET), one.ticketsLeft);
        EXPECT_EQ(play.serverItems(CASH), one.candiesLeft);
    }
}

TEST(CharmTraining, OnAnotherFarmCallsBackAtOnce) {
    Trainer play(R"("battle": {"team": [0, 1, 2]}, "items": [[6, 100]])");
    play.run("farm");
    play.use<NpcFarmVisitCmd>().run(-1);
    play.wait(5);
    // Empty until the callback runs. No time passes before the check, so the command has to call
    // back within runAsyncCmd(); an empty value would not equal false.
    std::optional<bool> isOk;
    play.outside.runAsyncCmd(CharmBattleTrainingCmd(*play.standing().findBattlePet(1), false), {.busy = true},
                             [&](const Answer& answer) { isOk = answer.ok(); });
    EXPECT_EQ(isOk, false);
    EXPECT_EQ(play.serverItems(MONEY), 100);
}

TEST(CharmTraining, TakesGoldUntilItRunsShort) {
    Trainer play(R"("battle": {"team": [5, 1, 2]}, "items": [[6, 100], [8, 50]])");
    play.run("tap MainUI/cb_training_btn1", "wait 1");
    EXPECT_EQ(play.inPopup("probability_label"), "99%");
    EXPECT_EQ(play.inPopup("cute_point_label"), "12");
    play.run(TRAIN, "wait 0.5");
    // Checked before the possible skip, since a training that fails costs its 100 gold too.
    EXPECT_EQ(play.serverItems(MONEY), 0);
    if (play.says("CHARM_BATTLE_TRAINING_FAIL")) GTEST_SKIP() << "the one draw in a hundred";

    EXPECT_EQ(play.inPopup("level_label"), "Lv.2");
    EXPECT_EQ(play.popup().root()->findChild("levelUp")->text(), "+1 Level");
    // Pet 5 is in the stock, so its new level must arrive in that list, while the candidates stay
    // five: 0, 1, 2, 3 and 5.
    EXPECT_EQ(play.use<OwnerStockPetListProxy>().getPet(5)->charmBattleLevel, 2);
    EXPECT_EQ(play.use<OwnerPetListProxy>().getCharmBattleSelectPetList().size(), 5u);
    play.run(TRAIN, "wait 1");
    EXPECT_TRUE(play.says("LACK_MONEY"));
    EXPECT_EQ(play.inPopup("level_label"), "Lv.2");
}

TEST(CharmTraining, AFailureOffersThreeLevelsForCandies) {
    for (const int candies : {9, 10}) {
        Trainer play(R"("battle": {"team": [5, 1, 2]}, "items": [[6, 900000], [8, )" +
                         std::to_string(candies) + "]]",
                     90);
        play.run("tap MainUI/cb_training_btn1", "wait 1");
        while (!play.says("CHARM_BATTLE_TRAINING_FAIL")) play.run(TRAIN, "wait 1"); // nine in ten do
        // Read after the loop, because trainings that succeeded before the failure have raised it
        // above 90. Ten candies add three levels to this value; with nine the level and the
        // candies stay.
        const int level = play.standing().findBattlePet(1)->charmBattleLevel;
        EXPECT_EQ(play.inBox("trainingCash_label"), "10");
        play.run(YES, "wait 0.5");

        const bool isPaid = candies == 10;
        EXPECT_EQ(play.says("LACK_CASH"), !isPaid);
        EXPECT_EQ(play.inPopup("level_label"), "Lv." + std::to_string(isPaid ? level + 3 : level));
        EXPECT_EQ(play.serverItems(CASH), isPaid ? 0 : candies);
    }
}

TEST(CharmTraining, EndsAtLevel99) {
    Trainer play(R"("battle": {"team": [5, 1, 2]})", 99);
    play.run("tap MainUI/cb_training_btn1", "wait 1");
    EXPECT_FALSE(play.popup().isVisible("ct_startTraining_btn"));
    EXPECT_TRUE(play.popup().isVisible("ct_endTraining_btn"));
}

}
