/*
 * Plays battles between teams of three pets through the server's endpoints: choosing a team,
 * training, starting, finishing and the weekly ranking. Each test sets up its farm with begin(),
 * whose last argument describes the battle record. A start makes the server decide and remember
 * the outcome, and the following finish or login settles it. Where a test expects a total of -1,
 * the answer must report no change of that item.
 */
#include "Player.h"

namespace {

constexpr int GOLD = 6, CANDY = 8, BILL = 12, TICKET = 13, DAY = 86400;

// The tests name the pets by their position in begin(): 0 to 2 are the team, 3 is the lamb and 4
// the adult in the stock.
struct BattleServer : ServerTest {
    // Three sheep of one breed and level, a lamb, and a fourth adult in the stock.
    json begin(int breed, int level, const std::string& battle) {
        json pets = json::array();
        for (int i = 0; i < 3; ++i)
            pets.push_back({{"petTypeId", breed}, {"adult", true}, {"charmBattleLevel", level}});
        pets.push_back(json::object());
        pets.push_back({{"adult", true}, {"inInventory", true}});
        // The battle text is spliced in between braces, so an empty one still makes a valid
        // object. Bills start at 0, which makes their total equal to what a battle paid.
        return player.begin(R"({"items": [[6, 20000], [8, 20], [12, 0], [13, 1]], "pets": )" + pets.dump() +
                            R"(, "battle": {)" + battle + "}}");
    }
    json ask(const char* endpoint, Player::Parameters parameters = {}) {
        parameters.emplace_back("userId", player.userId);
        return player.ask(endpoint, parameters);
    }
    json start(const char* ticket = "false") { return ask("startCharmBattle.php", {{"ticket", ticket}}); }
    // Claims a victory whatever happened, so a lost battle shows that the server doesn't take the
    // client's word.
    json finish(const char* isForfeit = "false") {
        return ask("finishCharmBattle.php", {{"winTeam", "myTeam"}, {"coercionClose", isForfeit}});
    }
};

TEST_F(BattleServer, PaysByTheWinnerThatItRemembersAndOnlyOnce) {
    // A forfeit turns even a won battle into a loss. The last case has only 4 points to lose, so
    // the score stops at 0 instead of falling to -6.
    const struct {
        int level, score;
        const char *isForfeit, *winTeam;
        int change, bills;
    } cases[] = {
        // Far enough apart that the players of these cases never meet.
        {90, 480, "false", "myTeam", 15, 3},
        {1, 320, "false", "enemyTeam", -10, 1},
        {90, 150, "true", "myTeam", -10, 1},
        {90, 4, "true", "myTeam", -4, 1},
    };
    for (const auto& one : cases) {
        begin(1, one.level, R"("team": [0, 1, 2], "score": )" + std::to_string(one.score));
        EXPECT_EQ(start()["updatedCharmBattleInGameInfo"]["winTeam"], one.winTeam);

        const json paid = finish(one.isForfeit);
        EXPECT_EQ(paid["updatedCharmBattlePets"]["lastAddedNum"], one.change);
        EXPECT_EQ(total(paid, BILL), one.bills);
        EXPECT_EQ(paid["updatedActions"].size(), 1u);

        // The battle is settled by now. A second payment in the first case would show as 510
        // points instead of 495.
        const json again = finish();
        EXPECT_EQ(total(again, BILL), -1);
        EXPECT_EQ(again["updatedActions"], json::array());
        EXPECT_EQ(again["updatedCharmBattlePets"]["battlePoint"], one.score + one.change);
    }
}

TEST_F(BattleServer, CountsABattleAtTheNextLoginIfItsEndWasLostOnTheWay) {
    begin(1, 90, R"("team": [0, 1, 2], "score": 480)");
    start();
    // The first login settles the open battle and the second must find nothing left: still 495
    // points and 3 bills, not 510 and 6. The late finish below then pays nothing either.
    for (int i = 0; i < 2; ++i) {
        const json login = player.login();
        EXPECT_EQ(login["updatedCharmBattlePets"]["battlePoint"], 495);
        EXPECT_EQ(total(login, BILL), 3);
    }
    EXPECT_EQ(total(finish(), BILL), -1);
}

TEST_F(BattleServer, AStartCostsAFreeBattleATicketOrCandies) {
    begin(1, 1, "");
    EXPECT_EQ(errorOf(start()), "no battle team");

    // One free battle is left, so the first start costs nothing and the second is refused until it
    // names another way to pay.
    begin(1, 1, R"("team": [0], "freeBattles": 1)");
    const json first = start();
    EXPECT_FALSE(first.contains("updatedItems"));
    EXPECT_EQ(first["updatedCharmBattleInGamePets"].size(), 6u);
    EXPECT_EQ(first["dummyTeam"], true);
    EXPECT_EQ(first["updatedCharmBattleInGameInfo"]["enemyName"], "dummy");

    EXPECT_EQ(errorOf(start()), "no free battle");
    EXPECT_EQ(total(start("ticket"), TICKET), 0);
    EXPECT_EQ(errorOf(start("ticket")), "not enough item");
    // 20 candies less 5.
    EXPECT_EQ(total(start("cash"), CANDY), 15);
    clock.advance(DAY);
    const json nextDay = start("cash");
    EXPECT_EQ(total(nextDay, CANDY), -1) << "free again, though the game doesn't know it yet";
    // The free one, the ticket, the candies and the next day's free one make 4; the refused starts
    // don't count.
    EXPECT_EQ(nextDay["updatedCharmBattle"]["battleCount"], 4);
}

// Otherwise the game would show the winner's gauge running out.
TEST_F(BattleServer, ClearlyMoreHpAlwaysWins) {
    // Counts the battles whose state starts with "state3". At least one must occur, or the rule
    // would have been tested without them.
    int byCharm = 0;
    for (int level = 1; level <= 30; ++level) {
        // Alternates two breeds over 30 levels with 5 battles each, 150 in all, to meet many
        // different strengths.
        begin(level % 2 ? 72 : 82, level, R"("team": [0, 1, 2], "score": 300)");
        for (int i = 0; i < 5; ++i) {
            const json battle = start(), &info = battle["updatedCharmBattleInGameInfo"];
            const double mine = info["myHp"], theirs = info["enemyHp"];
            EXPECT_NE(info["enemyId"].dump(), player.userId);
            byCharm += battle["battleState"].get<std::string>().starts_with("state3");
            // A close result may go either way: 100 against 91 is within the tenth and skipped,
            // 100 against 89 is checked.
            if (std::abs(mine - theirs) <= 0.1 * std::max(mine, theirs)) continue;
            EXPECT_EQ(info["winTeam"], mine > theirs ? "myTeam" : "enemyTeam");
        }
    }
    EXPECT_GT(byCharm, 0);
}

TEST_F(BattleServer, ATeamIsThreeDifferentAdults) {
    begin(1, 1, "");
    // In turn: nobody, too few, a pet twice, the lamb, a pet that doesn't exist, and too many.
    for (const char* team : {"", "0,1", "0,1,1", "0,1,3", "0,1,77", "0,1,2,4"})
        EXPECT_EQ(ask("setCharmBattlePets.php", {{"petId", team}})["state"], "error") << team;
    // An adult from the stock may join, and the order of the team is kept. As a member it can't be
    // sold.
    EXPECT_EQ(ask("setCharmBattlePets.php", {{"petId", "4,0,2"}})["petIdList"], "4,0,2");
    EXPECT_EQ(player.login()["updatedCharmBattlePets"]["petList"], "4,0,2");
    EXPECT_EQ(errorOf(ask("sellPet.php", {{"petId", "4"}})), "cannot sell pet");
}

TEST_F(BattleServer, TrainingEndsAtLevel99) {
    begin(1, 97, "");
    const auto train = [&](const char* petId, const char* useCandy) {
        return ask("charmBattleTaraining.php", {{"petId", petId}, {"useCandy", useCandy}});
    };
    const json forGold = train("0", "0");
    // Training for gold is charged whether it succeeds or not, so the level may be either 97 or 98
    // afterwards.
    EXPECT_EQ(total(forGold, GOLD), 20000 - 9700);
    EXPECT_EQ(forGold["charmBattleLevel"], forGold["upgradeSuccess"] == true ? 98 : 97);

    // Uses another pet, because the level of the first is now a matter of luck. Candies lift this
    // one by two levels at once, from 97 to 99, where the next attempt is refused.
    const json forCandy = train("1", "1");
    EXPECT_EQ(total(forCandy, CANDY), 10);
    EXPECT_EQ(forCandy["updateCharmbattlePet"][0]["charmBattleLevel"], 99);
    EXPECT_EQ(errorOf(train("1", "1")), "argument");
    EXPECT_EQ(errorOf(train("3", "0")), "not found pet");
}

TEST_F(BattleServer, AWeekWithBattlesBringsItsRanksPrizeOnce) {
    begin(1, 90, R"("team": [0, 1, 2], "score": 490)");
    EXPECT_EQ(ask("getCharmBattleRanking.php")["myRanking"], 2);
    start();
    finish();
    const json ranking = ask("getCharmBattleRanking.php");
    EXPECT_EQ(ranking["rankingInfoList"][0]["userId"].dump(), player.userId);
    EXPECT_EQ(ranking["rankingInfoList"][0]["petTypeIdList"], "1,1,1");
    EXPECT_EQ(ranking["rankingInfoList"].size(), ranking["rankingCount"]);

    // Logs in and returns the attachments of the letters about the battles. An attachment is JSON
    // inside a JSON string and has to be parsed a second time.
    const auto prizes = [&] {
        const json login = player.login();
        std::vector<json> attached;
        for (const json& letter : login["updatedPostboxes"])
            if (letter.dump().find("アピールバトル") != std::string::npos)
                attached.push_back(json::parse(letter["attached"].get<std::string>()));
        return attached;
    };
    // The week isn't over yet, so no prize has been posted.
    EXPECT_TRUE(prizes().empty());
    // Only the first of these weeks follows one with battles. After the second there must still be
    // a single letter; a prize for the idle week would make it two.
    for (int week = 0; week < 2; ++week) {
        clock.advance(7 * DAY);
        EXPECT_EQ(ask("getCharmBattleRanking.php")["updatedCharmBattle"]["weeklyBattleCount"], 0);
        const auto posted = prizes();
        ASSERT_EQ(posted.size(), 1u);
        EXPECT_EQ(posted[0]["item"][0]["num"], 10);
    }
}

}
