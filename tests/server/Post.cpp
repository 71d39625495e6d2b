// Letters, presents and guestbooks.
#include "Player.h"

#include <set>

namespace {

// In seconds, the unit in which the test clock is advanced.
constexpr int DAY = 24 * 60 * 60;

// Two farms on one server: the inherited player writes and gives, and the host receives. Both have
// begun before a test body runs, so their ids can be used at once.
struct Post : ServerTest {
    Post() {
        host.begin("{}");
        player.begin(R"({"user": {"name": "Ann"}})");
    }

    // The name sent here is not the account's, which is "Ann": the tests can tell whether the
    // server signs with its own knowledge or with what the request claims.
    json give(const std::string& to, const char* presentId = "2") {
        return player.ask("sendPresent.php", {{"userId", player.userId},
                                              {"targetUserId", to},
                                              {"presentId", presentId},
                                              {"name", "The Mayor"},
                                              {"message", "For you"}});
    }
    json write(const std::string& message) {
        return player.ask("writeMessage.php", {{"ownerUserId", host.userId},
                                               {"writerUserId", player.userId},
                                               {"writerUserNick", "The Mayor"},
                                               {"message", message}});
    }
    // Read by the player, so this is the book as a visitor sees it.
    json guestbook() {
        return player.get("getMessageList.php",
                          {{"ownerUserId", host.userId}, {"guestbookLog", "1"}})["GuestbookList"];
    }

    Player host{server};
};

TEST_F(Post, TheLettersOfLevelUpsComeOnceAndCanAllBeTaken) {
    const Player::Parameters me = {{"userId", player.userId}};
    server.command("give " + player.userId + " 7 100000000");
    json letters;
    // Asks until the server reports no further level. The fallback to the former value matters: an
    // answer without letters keeps the list that came before.
    for (json answer; (answer = player.get("levelUp.php", me))["levelUp"] == true;)
        letters = answer.value("updatedPostboxes", letters);
    ASSERT_FALSE(letters.empty());
    EXPECT_FALSE(player.get("levelUp.php", me).contains("updatedPostboxes"));
    std::set<std::string> messages;
    for (const json& letter : letters) {
        // insert() reports false for a message already seen, so two letters with the same text
        // fail here.
        EXPECT_TRUE(messages.insert(letter["message"].get<std::string>()).second) << letter;
        player.get("receivePostbox.php", {me[0], {"postboxId", letter["postboxId"].dump()}});
    }
}

TEST_F(Post, APresentADayArrivesUnderTheSendersOwnName) {
    // Neither of these two refusals may use up the day's present: the next call still succeeds,
    // and only then is the number left 0.
    EXPECT_EQ(errorOf(give(player.userId)), "no present left");
    EXPECT_EQ(errorOf(give(host.userId, "99")), "argument");
    EXPECT_EQ(give(host.userId)["updatedPresentAp"]["num"], 0);
    EXPECT_EQ(errorOf(give(host.userId)), "no present left");
    clock.advance(DAY);
    EXPECT_EQ(errorOf(give(host.userId)), "none");

    const json letters = host.get("getPostboxList.php", {{"userId", host.userId}})["updatedPostboxes"];
    ASSERT_EQ(letters.size(), 2);
    EXPECT_EQ(letters[0]["sender"], "Ann");
    const std::string id = letters[0]["postboxId"].dump();
    // The id is of the host's letter, the request comes from the player. It must neither be found
    // nor be used up, as the host takes the same letter afterwards.
    EXPECT_EQ(errorOf(player.ask("receivePostbox.php", {{"userId", player.userId}, {"postboxId", id}})),
              "not found postbox");
    EXPECT_EQ(total(host.get("receivePostbox.php", {{"userId", host.userId}, {"postboxId", id}}), 102), 5);
}

TEST_F(Post, AGuestbookTakesALineADayAndOnlyItsOwnerRemovesIt) {
    // One character too long, a line break, and nothing at all. The day's line is still unused
    // after them, or the next write would be refused.
    for (const std::string& bad : {std::string(31, 'a'), std::string("a\nb"), std::string()})
        EXPECT_EQ(write(bad)["isAvailableMsg"], false) << bad;
    // The signs +, = and & have a meaning in encoded parameters. They must come back from the
    // guestbook unchanged.
    EXPECT_EQ(write("1+1=2 & more")["updatedFriendAp"]["writeMsg"], 0);
    EXPECT_EQ(write("again")["isAvailableMsg"], false);

    const json line = guestbook().at(0);
    EXPECT_EQ(line["message"], "1+1=2 & more");
    EXPECT_EQ(line["writerUserNick"], "Ann");
    // The player sends both requests: first naming the host as the owner, then naming themselves
    // with the key of the host's line. The line outlives both.
    for (const std::string& owner : {host.userId, player.userId})
        player.ask("removeMessage.php", {{"ownerUserId", owner}, {"userKey", line["userKey"].dump()}});
    EXPECT_EQ(guestbook().size(), 1);
}

TEST_F(Post, AGuestbookKeepsItsLastHundredLines) {
    for (int day = 1; day <= 102; ++day) {
        write("day " + std::to_string(day));
        clock.advance(DAY);
    }
    const json lines = guestbook();
    ASSERT_EQ(lines.size(), 100);
    EXPECT_EQ(lines.front()["message"], "day 3");
    EXPECT_EQ(lines.back()["message"], "day 102");
}

}
