/*
 * Plays quests and craft orders with one player, whose farm is planned so that a goal is just
 * missed or just reached. The requests of a test build on each other: what one step pays, sells or
 * finishes decides the answer to the next, so their order is part of the test. Besides refusals,
 * the tests check that rewards are paid once, which goods and sheep count towards a goal, and how
 * often the game may report an action.
 */
#include "Player.h"

using Quests = ServerTest;

// The steps share one farm. Candy, item 8, starts at 3: passing the goal of quest 3 leaves 1, and
// passing it again costs nothing. That 1 is too little for goal 1 of quest 41, but pays for its
// goal 0 and leaves 0. Quest 3 pays its gold once; adding and finishing it again are answered with
// "none" and no new total.
TEST_F(Quests, EachStepIsCheckedAndPaidOnce) {
    // The carrots lie beyond the player's slots: they are held, but don't count.
    player.begin(R"({"level": 6, "questsDone": [1006, 7], "questsDoing": [3, 1000, 41], "craftOrders": [1],
                     "user": {"itemInventorySlotNum": 0}, "items": [[6, 0], [8, 3], [101, 6], [401, 2]],
                     "actions": [[2, 19]]})");
    // A total of -1 stands for an answer that doesn't mention the item, which is also what a
    // refusal must look like.
    const struct {
        const char *endpoint, *id, *goalIndex, *error;
        int gold = -1, candy = -1; // the new totals
    } steps[] = {
        {"addQuest.php", "1004", "", "quest not available"},    // locked
        {"finishQuest.php", "1028", "", "quest not available"}, // not given
        {"finishQuest.php", "3", "", "quest not complete"},
        {"passQuest.php", "1000", "0", "quest not available"}, // not for sale
        {"passQuest.php", "3", "-1", "quest not available"},
        {"passQuest.php", "3", "0", "none", -1, 1},
        {"passQuest.php", "3", "0", "none"},
        {"finishQuest.php", "3", "", "none", 100},
        {"addQuest.php", "3", "", "none"},
        {"finishQuest.php", "3", "", "none"},
        {"passQuest.php", "41", "1", "not enough cash"},
        {"passQuest.php", "41", "0", "none", -1, 0}, // one harvest is missing
        {"finishQuest.php", "41", "", "quest not complete"},
        {"finishCraftQuest.php", "1", "", "not enough item"},
        {"getCraftQuestList.php", "", "", "quest not available"},
        {"addAction.php", "2", "", "add action fail"}, // harvests are counted by the server
    };
    for (const auto& step : steps) {
        // The index of the step in the table. It works because the loop takes the step by
        // reference; the address of a copy would not lie in the array.
        SCOPED_TRACE(&step - steps);
        // The one id goes out under three names, so that a single form of request serves the
        // quest, craft and action endpoints of the table.
        const json answer = player.ask(step.endpoint, {{"userId", player.userId},
                                                       {"questTypeId", step.id},
                                                       {"questLevel", step.id},
                                                       {"actionId", step.id},
                                                       {"goalIndex", step.goalIndex}});
        EXPECT_EQ(errorOf(answer), step.error);
        EXPECT_EQ(total(answer, 6), step.gold);
        EXPECT_EQ(total(answer, 8), step.candy);
    }
}

// What arrives last lies last, also when a slot before it has become free: the game counts the first ones.
TEST_F(Quests, GoodsCountInTheOrderInWhichTheyCame) {
    // Three slots count, and the eight of item 101 lie in the fourth place. Selling a single good
    // moves them up into the third, and item 105, given afterwards, must queue behind them. If it
    // took the freed slot instead, item 101 would still be fourth and the second finish would
    // fail.
    player.begin(R"({"level": 6, "questsDone": [1006, 7], "questsDoing": [3],
                     "user": {"itemInventorySlotNum": 3}, "items": [[102, 1], [103, 1], [104, 1], [101, 8]]})");
    const auto finish = [&] {
        return errorOf(player.ask("finishQuest.php", {{"userId", player.userId}, {"questTypeId", "3"}}));
    };
    EXPECT_EQ(finish(), "quest not complete");
    player.get("sellItemFromInventory.php",
               {{"userId", player.userId}, {"invenType", "item"}, {"slotIndex", "1"}, {"num", "1"}});
    server.command("give " + player.userId + " 105 1");
    EXPECT_EQ(finish(), "none");
}

// The game doesn't count them either: it would offer to pay for one that is missing, and get nothing for a
// yes.
TEST_F(Quests, SheepThatLiveInABuildingDontCount) {
    // Both sheep are grown, but the second has a sheepartId and so lives in a building. Counting
    // it would complete the quest.
    player.begin(R"({"level": 12, "questsDone": [1000, 1004, 1005, 1006, 1], "questsDoing": [2],
                     "decos": [{"decoTypeId": 71}], "pets": [{"adult": true}, {"adult": true, "sheepartId": 1}]})");
    const json answer = player.ask("finishQuest.php", {{"userId", player.userId}, {"questTypeId", "2"}});
    EXPECT_EQ(errorOf(answer), "quest not complete");
}

TEST_F(Quests, ASetOfOrdersStaysForItsDayAndEachIsDeliveredOnce) {
    player.begin(VETERAN);
    const auto ask = [&](const char* endpoint) {
        return player.ask(endpoint, {{"userId", player.userId}, {"questLevel", "1"}});
    };
    EXPECT_EQ(total(ask("finishCraftQuest.php"), 401), 3);
    EXPECT_EQ(errorOf(ask("finishCraftQuest.php")), "quest not available");
    // The order stays delivered until 86'000 seconds have passed. The remaining 400 make up the
    // full day of 86'400, when a new set begins with its whole time ahead.
    clock.advance(86'000);
    EXPECT_EQ(ask("getCraftQuestList.php")["updatedCraftQuests"][0]["state"], "complete");
    clock.advance(400);
    const json next = ask("getCraftQuestList.php");
    EXPECT_EQ(next["updatedCraftQuests"][0]["state"], "doing");
    EXPECT_EQ(next["craftQuestCondition"]["remainTime"], 86'400);
}

TEST_F(Quests, ReportedActionsAreLimitedAndScreensCountOnlyForTheirQuest) {
    player.begin(R"({"questsDoing": [230]})");
    const Player::Parameters report = {{"userId", player.userId}, {"actionId", "117"}};
    // The clock stands still in the loop: five reports are taken in the same second and the sixth
    // is refused. One second later there is room again.
    for (int num = 1; num <= 5; ++num)
        EXPECT_EQ(player.get("addAction.php", report)["updatedActions"][0]["num"], num);
    EXPECT_EQ(errorOf(player.ask("addAction.php", report)), "add action fail");
    clock.advance(1);
    player.get("addAction.php", report);
    // With quest 230 running, the trading post screen is counted. The other screen gets an answer
    // too, but without a counted action.
    EXPECT_TRUE(player.get("addTradingPostAction.php", report).contains("updatedActions"));
    EXPECT_FALSE(player.get("addInviteFuntionalAction.php", report).contains("updatedActions"));
}
