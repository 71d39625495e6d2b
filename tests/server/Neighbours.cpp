/*
 * Follows the neighbours that the server itself plays: they answer friend requests, help, steal,
 * report, write and call for aid while the clock is moved on. A test usually builds a plan with
 * among(), begins a player with it, advances the clock and then looks in the next answer for what
 * the neighbours did meanwhile. find(), has() and requests() do that looking, while visit() and
 * steal() take the player to a neighbour's farm. Nothing happens between two requests that a test
 * could watch directly, so the answer to the later one has to bring the news.
 */
#include "Player.h"
#include "server/core/Feature.h"

namespace {

constexpr int DAY = 86400;

struct Neighbours : ServerTest {
    json visit(int neighbour) {
        return player.get("getFriendData.php",
                          {{"userId", player.userId}, {"friendId", std::to_string(neighbour)}});
    }
    // News comes with other answers too, not just with a login. This asks for some without logging
    // in again.
    json anyAnswer() { return player.care("touchPet.php"); }
    // Sends one of the player's own sheep to eat in a neighbour's field. It uses ask() because
    // refusals are tested too; field must be a record that find() really found.
    json steal(int neighbour, const json& field, int petId = 0) {
        return player.ask("feedPet.php", {{"userId", player.userId},
                                          {"farmId", "1"},
                                          {"petId", std::to_string(petId)},
                                          {"fieldUserId", std::to_string(neighbour)},
                                          {"fieldId", field["fieldId"].dump()}});
    }

    // The first record of a list that has all the members of the pattern; null when there is none.
    static json find(const json& answer, const char* list, const json& pattern) {
        // An answer without the list counts as an empty list, so callers need not check for it
        // first.
        for (const json& record : answer.value(list, json::array())) {
            json patched = record;
            // The pattern overwrites or adds members in a copy. The copy still equals the record
            // only if all of them were there with the same values: {"state": "eat"} would change
            // an idle pet, so that one does not match.
            patched.update(pattern);
            if (patched == record) return record;
        }
        return nullptr;
    }
    static bool has(const json& answer, const char* list, const json& pattern) {
        return !find(answer, list, pattern).is_null();
    }
    // How many requests of this type came within the last day.
    static int requests(const json& answer, const std::string& type) {
        int count = 0;
        // The type is compared as a prefix, so "report_" does not count a "result_report". The age
        // must be less than a day because the server may still list older requests.
        for (const json& request : answer.value("updatedRequests", json::array()))
            count +=
                request["requestType"].get<std::string>().starts_with(type) && request["passCreatedAt"] < DAY;
        return count;
    }
    // A player of level 10 with hungry sheep, who is friends with these.
    static json among(std::initializer_list<int> friends) {
        const json hungry = {{"adult", true}, {"passFeedComplete", 600}};
        json plan = {{"level", 10}, {"neighbours", true}, {"pets", {hungry, hungry, hungry}}};
        // The first push_back turns the missing member into an array. With no friends the plan
        // gets no "others" at all.
        for (const int userId : friends) plan["others"].push_back({{"userId", userId}, {"link", "accept"}});
        return plan;
    }
};

TEST_F(Neighbours, TwoAskANewPlayerOnceAndOneRefuses) {
    const json asked = player.begin()["updatedSocialFriends"];
    ASSERT_EQ(asked.size(), 2u);
    // Both requests are refused, so that the login below can show that nobody asks again.
    for (const json& link : asked) {
        EXPECT_EQ(link["state"], "request_recv");
        player.get("rejectSocialFriend.php",
                   {{"userId", player.userId}, {"friendId", link["friendId"].dump()}});
    }
    EXPECT_TRUE(player.login()["updatedSocialFriends"].empty());

    // Now the player does the asking: 4 will accept and 12 will decline.
    for (const char* friendId : {"4", "12"})
        player.get("requestSocialFriend.php", {{"userId", player.userId}, {"friendId", friendId}});
    // After 15 seconds neither has replied; after 30 both have. An acceptance arrives as a changed
    // link, a refusal as a removed one.
    clock.advance(15);
    EXPECT_FALSE(anyAnswer().contains("updatedSocialFriends"));
    clock.advance(15);
    const json answer = anyAnswer();
    EXPECT_TRUE(has(answer, "updatedSocialFriends", {{"friendId", 4}, {"state", "accept"}}));
    EXPECT_TRUE(has(answer, "removedSocialFriends", {{"friendId", 12}}));
}

TEST_F(Neighbours, EveryVisitFindsSomethingToDo) {
    player.begin(among({}).dump());
    // The test loads the same content as the server, to know which neighbours and decorations to
    // expect.
    const server::Content content = server::loadContent(CONTENT);
    ASSERT_EQ(content.neighbours.size(), 12u);
    // The second round, five days later, shows that each farm has work again after the first round
    // has used it up.
    for (int round = 0; round < 2; ++round, clock.advance(5 * DAY)) {
        for (const server::Neighbour& neighbour : content.neighbours) {
            const int id = static_cast<int>(neighbour.user.userId.number());
            SCOPED_TRACE(neighbour.user.externalId);
            EXPECT_TRUE(
                std::filesystem::exists("assets/art/npc/neighbour_" + neighbour.user.externalId + ".svg"));
            const json farm = visit(id);
            EXPECT_EQ(farm["updatedDecos"].size(), neighbour.decos.size());
            EXPECT_TRUE(has(farm, "updatedFields", {{"state", "beared"}, {"fieldTypeId", 0}}));
            EXPECT_EQ(has(farm, "updatedPets", {{"state", "eat"}}), neighbour.user.level > 3);
            // Looks up a record in the farm as it was when visited and sends its id under the
            // given key. "none" means that the help was accepted.
            const auto help = [&](const char* endpoint, const char* list, const char* key,
                                  const json& pattern) {
                return errorOf(player.ask(endpoint, {{"senderId", player.userId},
                                                     {"recverId", std::to_string(id)},
                                                     {"farmId", "1"},
                                                     {key, find(farm, list, pattern)[key].dump()}}));
            };
            EXPECT_EQ(help("helpFriendCrop.php", "updatedFields", "fieldId", {{"state", "withered"}}),
                      "none");
            // The owner's userId in the pattern keeps out a sheep of somebody else that is only
            // there to eat.
            EXPECT_EQ(help("HelpBathFriendPet.php", "updatedPets", "petId", {{"userId", id}, {"petId", 101}}),
                      "none");
            // A growPoint of 0 picks a lamb that has had no milk yet.
            EXPECT_EQ(
                help("HelpJJujjuFriendPet.php", "updatedPets", "petId", {{"userId", id}, {"growPoint", 0}}),
                "none");
        }
    }
}

TEST_F(Neighbours, FriendsHelpRobWriteAndGiveButOnlyOnceADay) {
    json plan = among({1, 3});
    const json ripe = {{"state", "beared"}, {"cropTypeId", 112}},
               withered = {{"state", "withered"}, {"cropTypeId", 112}};
    // Fields 0 to 2 are there to be robbed and 3 and 4 to be helped. With two withered fields, a
    // single help a day shows the limit and not a lack of work.
    plan["fields"] = {ripe, ripe, ripe, withered, withered};
    const auto lines = [&] {
        return player.get("getMessageList.php",
                          {{"ownerUserId", player.userId}, {"guestbookLog", "1"}})["count"];
    };
    EXPECT_EQ(requests(player.begin(plan.dump()), "report_"), 0) << "the crops have only just ripened";
    clock.advance(300);
    for (int day = 1; day <= 2; ++day, clock.advance(DAY)) {
        // The first login of the day may set things off. The second is the one examined, and its
        // counts must still be one each.
        player.login();
        const json farm = player.login();
        EXPECT_EQ(requests(farm, "help_"), 1);
        EXPECT_TRUE(has(farm, "updatedFields", {{"fieldId", 3}, {"state", "beared"}}));
        EXPECT_EQ(requests(farm, "report_"), 1);
        // The player's three sheep and one thief. On the second day a fifth would mean that the
        // first thief was still there.
        EXPECT_EQ(farm["cityPets"].size(), 4u) << "yesterday's thief was fetched";
        EXPECT_TRUE(has(farm, "cityPets", {{"state", "eat"}, {"stealState", "reported"}}));
        EXPECT_EQ(farm["updatedPostboxes"].size(), 1u);
        // The guestbook keeps its lines, so it holds one after the first day and two after the
        // second.
        EXPECT_EQ(lines(), day);
    }
}

TEST_F(Neighbours, AFriendRepeatsNoGuestbookLineBeforeAllWereWritten) {
    const std::size_t lines = 8; // of こはる
    player.begin(among({1}).dump());
    // The first login falls on the same day as the one in begin(), the fifteenth 14 days later,
    // and the message list is read one day after that. That makes 16 days for 16 lines.
    for (std::size_t day = 1; day < 2 * lines; ++day, clock.advance(DAY)) player.login();
    const json answer =
        player.get("getMessageList.php", {{"ownerUserId", player.userId}, {"guestbookLog", "1"}});
    std::vector<std::string> book;
    for (const json& line : answer["GuestbookList"]) book.push_back(line["message"]);
    ASSERT_EQ(book.size(), 2 * lines);
    // A set drops repeated lines, so eight members prove that the eight were all different. The
    // next check wants the second eight in the same order.
    EXPECT_EQ(std::set(book.begin(), book.begin() + lines).size(), lines);
    EXPECT_TRUE(std::equal(book.begin(), book.begin() + lines, book.begin() + lines));
}

TEST_F(Neighbours, EveryThirdTheftIsKickedEvenIfThePlayerHasLeft) {
    json plan = among({1, 6, 8});
    plan["pets"].push_back({{"adult", true}}); // stays at home
    player.begin(plan.dump());
    int petId = 0;
    // Sheep 0, 1 and 2 rob the hosts in turn; petId moves on only after the sheep has been looked
    // up at home.
    for (const int host : {1, 6, 8}) {
        EXPECT_EQ(errorOf(steal(host, find(visit(host), "updatedFields", {{"state", "beared"}}), petId)),
                  "none");
        clock.advance(3600);
        const json home = player.login();
        const json thief = find(home, "ownerPets", {{"petId", petId++}});
        // The first two are still with their hosts after an hour. The third, at host 8, is back
        // with its owner, and only that theft brings a "kicked_" request.
        EXPECT_EQ(thief["currentUserId"], host == 8 ? thief["userId"] : json(host)) << "a kick sends it home";
        EXPECT_EQ(requests(home, "kicked_"), host == 8);
    }
}

TEST_F(Neighbours, AReportIsRewardedAfterAWhile) {
    player.begin(among({}).dump());
    const json thief = find(visit(4), "updatedPets", {{"state", "eat"}});
    // The thief on the farm of 4 belongs to a third party, so its owner is sent separately as
    // petUserId.
    player.get("reportStealPet.php", {{"senderId", player.userId},
                                      {"recverId", "4"},
                                      {"petUserId", thief["userId"].dump()},
                                      {"petFarmId", "1"},
                                      {"petId", thief["petId"].dump()}});
    // Half a minute is enough for the report to show on the farm, but the reward comes later.
    clock.advance(30);
    EXPECT_TRUE(has(visit(4), "updatedPets", {{"stealState", "reported"}}));
    EXPECT_EQ(requests(player.login(), "result_report"), 0);
    clock.advance(DAY);
    EXPECT_EQ(requests(player.login(), "result_report"), 1);
}

TEST_F(Neighbours, AttackTheWolfOneByOneAndInTime) {
    json plan = among({1, 3, 4, 5});
    plan["wolf"] = json::object();
    player.begin(plan.dump());
    // Only three of the four friends are called; 5 must not appear among the helpers at the end.
    for (const char* helper : {"1", "3", "4"})
        player.get("sendRequest.php", {{"senderId", player.userId},
                                       {"recverId", helper},
                                       {"requestType", "monster_1"},
                                       {"expiration", "9000"}});
    // After 25 seconds the wolf still stands with 2 hp, so the helpers have not finished it all at
    // once.
    clock.advance(25);
    EXPECT_EQ(anyAnswer()["updatedMonsters"][0]["hp"], 2);
    // The player asks for nothing until long after the 9000 seconds of the calls. The success
    // shows that all three helpers were counted all the same.
    clock.advance(DAY);
    const json end = player.get("removeMonster.php", {{"userId", player.userId}, {"monsterType", "1"}});
    EXPECT_EQ(end["monsterClearInfo"]["success"], true);
    EXPECT_EQ(end["removedMonsters"][0]["helpFriends"], "1,3,4");
}

TEST_F(Neighbours, OneWolfIsThereAndOneIsGone) {
    EXPECT_EQ(requests(player.begin(among({7}).dump()), "monster_"), 1);
    EXPECT_TRUE(has(visit(7), "updatedMonsters", {{"hp", 2}, {"state", "doing"}}));
    // A second begin() gives the fixture's player a new account, so the friendship with 7 does not
    // carry over and the call can only come from 10.
    EXPECT_EQ(requests(player.begin(among({10}).dump()), "monster_"), 1);
    EXPECT_TRUE(visit(10)["updatedMonsters"].empty());
    for (int day = 1; day <= 7; ++day) {
        clock.advance(DAY);
        // The call from the beginning is exactly DAY seconds old on the first day, which
        // requests() no longer counts. A 1 on day 7 is therefore a new call.
        EXPECT_EQ(requests(player.login(), "monster_"), day == 7) << "a joke, on day " << day;
    }
}

TEST_F(Neighbours, DoNotCallOneWhoComesHomeToOtherNews) {
    json plan = among({7});
    // With a wolf on the player's own farm, friend 7 must not call for help at the first login, as
    // it does in the test above.
    plan["wolf"] = json::object();
    EXPECT_EQ(requests(player.begin(plan.dump()), "monster_"), 0);
}

TEST_F(Neighbours, SomeFarmsCannotBeRobbed) {
    player.begin(among({1, 2, 3}).dump());
    // Each neighbour has a different field that is closed to thieves. All attempts use sheep 0,
    // which a refusal leaves at home.
    const std::pair<int, json> CASES[] = {
        {1, {{"fieldTypeId", 1}}}, {2, {{"state", "beared"}}}, {3, {{"x", 6}, {"y", 3}}}};
    for (const auto& [host, field] : CASES)
        EXPECT_EQ(errorOf(steal(host, find(visit(host), "updatedFields", field))), "cannot steal there")
            << host;
    // The same neighbour's field two rows further on can be robbed, so the refusal at (6, 3)
    // belongs to the field and not to the farm. It comes last because it sends the sheep away.
    EXPECT_EQ(errorOf(steal(3, find(visit(3), "updatedFields", {{"x", 6}, {"y", 5}}))), "none");
}

}

TEST(NeighbourFile, MistakesAreReportedByLine) {
    const server::Content content("assets/data");
    const std::string lines[] = {"row ..", "key 1 field beared 999", "key 1 field beared 101 trap 101",
                                 "writes " + std::string(31, 'a')};
    for (const std::string& line : lines) {
        std::vector<std::string> reports;
        server::readNeighbour("row .. ..\n" + line, "anna.farm", content.data,
                              [&](const std::string& what) { reports.push_back(what); });
        ASSERT_FALSE(reports.empty()) << line;
        EXPECT_TRUE(reports[0].starts_with("anna.farm:2: ")) << reports[0];
    }
}
