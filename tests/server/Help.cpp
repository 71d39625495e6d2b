/*
 * Plays two sides of help between farms: one player acts on another's crops and pets or sends
 * requests, and the tests compare the error text that comes back. A plan sets up the farms,
 * begin() makes the account and logs in, help() or request() sends the command as the player, and
 * errorOf() turns the answer into "none" or the refusal. Where the other side must log in and
 * receive something, owner is a second account on the same server. Time moves only through
 * clock.advance, so the order of commands and advances is part of what is tested.
 */
#include "Player.h"

namespace {

struct Help : ServerTest {
    json help(const std::string& endpoint, const std::string& host, int id) {
        // One number goes out as both petId and fieldId, so the same helper serves the crop
        // endpoint and the two pet endpoints.
        const std::string subject = std::to_string(id);
        return player.ask(endpoint, {{"recverId", host},
                                     {"senderId", player.userId},
                                     {"farmId", "1"},
                                     {"petId", subject},
                                     {"fieldId", subject}});
    }
    json request(const std::string& endpoint, const std::string& from, const std::string& to,
                 const std::string& type) {
        return player.ask(
            endpoint, {{"senderId", from}, {"recverId", to}, {"requestType", type}, {"expiration", "600"}});
    }

    static constexpr const char *CROP = "helpFriendCrop.php", *BATH = "HelpBathFriendPet.php",
                                *MILK = "HelpJJujjuFriendPet.php";
    const json withered = {{"state", "withered"}, {"cropTypeId", 104}};
    // Built from the base class's server, which exists by then because base members are
    // constructed first.
    Player owner{server};
};

TEST_F(Help, OnlyWhatNeedsItOnAFarmPastItsFirstLevel) {
    // The text has no opening brace but does have the closing one, so it can be pasted behind a
    // level into three objects: both other farms and the player's own.
    const std::string farm = R"("fields": [{"state": "withered", "cropTypeId": 104}, {}], "pets": [
        {"adult": true}, {"adult": true, "passBath": 9000, "inInventory": true},
        {"petTypeId": 21, "passFeedComplete": 3600}, {"petTypeId": 21, "passFeedComplete": 3600, "state": "ill"}]})";
    player.begin(R"({"others": [{"level": 9, )" + farm + R"(, {"level": 1, )" + farm + R"(], "level": 9, )" +
                 farm);
    // 501 is the level 9 farm and 502 the level 1 farm with the same contents, so field 0 of 502
    // is refused for its farm and not for its crop. The last row is the one that succeeds; it
    // stays last because the check after the loop needs the lamb to have had its milk.
    const struct {
        std::string endpoint, host;
        int id;
        std::string error;
    } cases[] = {
        {CROP, player.userId, 0, "argument"},
        {CROP, "502", 0, "argument"},
        {CROP, "777", 0, "user not registered"},
        {CROP, "501", 1, "field has changed"},
        {BATH, "501", 0, "already helped"},
        {BATH, "501", 1, "argument"},
        {MILK, "501", 0, "already helped"},
        {MILK, "501", 3, "argument"},
        {MILK, "501", 2, "none"},
    };
    for (const auto& [endpoint, host, id, error] : cases)
        EXPECT_EQ(errorOf(help(endpoint, host, id)), error) << endpoint << ' ' << host << ' ' << id;

    clock.advance(3600);
    EXPECT_EQ(errorOf(help(MILK, "501", 2)),
              "already helped"); // hungry again, but its owner hasn't seen the first
}

TEST_F(Help, FivePointsForEachFarmAndDay) {
    // Six withered fields are one more than the five helps a day, so the sixth refusal cannot come
    // from a lack of work.
    const json host = {{"level", 9}, {"fields", std::vector(6, withered)}};
    player.begin(json{{"others", {host, host}}}.dump());
    for (int id = 0; id < 5; ++id) {
        const json answer = help(CROP, "501", id);
        // The first help leaves 4 points and the fifth 0, while the score climbs by 10 each time
        // to 50.
        EXPECT_EQ(answer["updatedFriendAp"]["help"], 4 - id);
        EXPECT_EQ(answer["weeklyFriendScore"]["score"], 10 * (id + 1));
    }
    // Field 5 is withered on both farms. Only the points of 501 are used up, so the same help
    // still works on 502.
    EXPECT_EQ(errorOf(help(CROP, "501", 5)), "not found friendAp");
    EXPECT_EQ(errorOf(help(CROP, "502", 5)), "none");
    // The refused help left field 5 of 501 as it was, so it can be the first of the new day: 5 - 1
    // = 4.
    clock.advance(86400);
    EXPECT_EQ(help(CROP, "501", 5)["updatedFriendAp"]["help"], 4);
}

TEST_F(Help, AHarvestOrASaleWithoutThanksLeavesNoRequestBehind) {
    const json lamb = {{"petTypeId", 21}, {"passFeedComplete", 3600}};
    owner.begin(
        json{{"level", 9}, {"fields", {withered, withered}}, {"pets", {lamb, {{"adult", true}}}}}.dump());
    player.begin("{}");
    // Two fields and the lamb leave three requests with the owner, none of which is answered with
    // thanks.
    for (const int field : {0, 1}) help(CROP, owner.userId, field);
    EXPECT_EQ(errorOf(help(MILK, owner.userId, 0)), "none");
    EXPECT_EQ(owner.login()["updatedRequests"][0]["requestType"], "help_1_0");
    // The harvest of field 0 takes back just its own request; the one for field 1 must go with the
    // sale below.
    EXPECT_EQ(owner.care("harvestCrop.php", {{"fieldId", "0"}})["removedRequests"].size(), 1u);
    EXPECT_EQ(errorOf(owner.care("sellField.php", {{"fieldId", "1"}})), "none");
    // Both commands concern sheep 0, the lamb that got the milk. It is put away first and sold
    // second, after which no request may be left.
    for (const char* endpoint : {"stockPet.php", "sellPet.php"})
        EXPECT_EQ(errorOf(owner.care(endpoint)), "none");
    EXPECT_TRUE(owner.login()["updatedRequests"].empty());
}

TEST_F(Help, ACallAgainstAWolfGoesToFriendsOnceWhileItLasts) {
    // The owner has to begin first, because the player's plan contains the new userId.
    owner.begin("{}");
    player.begin(R"({"others": [{"link": "accept", "userId": )" + owner.userId + "}, {}]}");
    const auto call = [&](const std::string& to, const char* type) {
        return errorOf(request("sendRequest.php", player.userId, to, type));
    };
    EXPECT_EQ(call("502", "monster_1"), "no longer friends");
    // The receiver is a friend here, so it is the type of the request that is refused.
    EXPECT_EQ(call(owner.userId, "result_report1_1_0"), "argument");
    EXPECT_EQ(call(owner.userId, "monster_1"), "none");
    EXPECT_EQ(call(owner.userId, "monster_1"), "already have same request");
    EXPECT_EQ(owner.care("touchPet.php")["updatedRequests"][0]["requestType"], "monster_1");
    EXPECT_EQ(player.login()["updatedSendRequests"].size(), 1u);

    // One second more than the expiration of 600 that request() sends, so the same call may be
    // made again.
    clock.advance(601);
    EXPECT_EQ(owner.login()["updatedRequests"].size(), 1u); // so that they learn that they are late
    EXPECT_EQ(call(owner.userId, "monster_1"), "none");
    clock.advance(2 * 86400);
    EXPECT_TRUE(owner.login()["updatedRequests"].empty());
}

TEST_F(Help, NpcsRewardTenReportsADay) {
    player.begin("{}");
    const auto report = [&](const char* npc, int pet) {
        return errorOf(request("sendRequestFromNpcFarm.php", npc, player.userId,
                               "result_report-9_1_" + std::to_string(pet)));
    };
    EXPECT_EQ(report("1", 0), "argument");
    // Each pet number makes a different request type. The eleventh is new as well, so its refusal
    // comes from the count of ten and not from a real duplicate.
    for (int pet = 0; pet < 10; ++pet) EXPECT_EQ(report("-2", pet), "none");
    EXPECT_EQ(report("-2", 10), "already have same request");
    clock.advance(86400);
    EXPECT_EQ(report("-2", 10), "none");
    // The first removal finds the report and the second does not.
    for (const char* error : {"none", "cannot find request"})
        EXPECT_EQ(errorOf(request("removeRequest.php", "-2", player.userId, "result_report-9_1_3")), error);
    // Ten on the first day, one on the second and one removed leave ten.
    EXPECT_EQ(player.login()["updatedRequests"].size(), 10u);
}

}
