/*
 * Plays whole accounts against a server in the same process: players begin, log in, visit each
 * other and are blocked, removed or sent a wolf by operator commands. Each request names a user
 * and is judged by that user's keys and state, and the tests compare the answers or the errors in
 * them. Time comes from a clock that the tests move by hand, so limits can be checked to the
 * second.
 */
#include "Player.h"

namespace {

TEST(Accounts, AFarmIsAsItWasLeftAfterARestart) {
    TestFolder folder;
    common::Clock clock(1'800'000'000);
    json before;
    std::string userId, secretKey;
    {
        server::Server server({folder.path, CONTENT, &clock});
        Player player(server);
        before = player.begin();
        userId = player.userId;
        secretKey = player.secretKey;
    }
    // The first server is gone by the end of its block, so this one knows the farm from the folder
    // alone. The clock has not moved, and nothing may differ because of time.
    server::Server server({folder.path, CONTENT, &clock});
    Player player(server);
    player.userId = userId;
    player.secretKey = secretKey;
    json after = player.login();
    EXPECT_EQ(after["ownerPets"][0]["name"], common::urlEncode("もも"));
    // A login brings a new key and a higher serial, so these two are taken out of the comparison;
    // the rest must match exactly.
    for (json* answer : {&before, &after}) answer->erase("loginKey");
    EXPECT_GT(after["serial"], before["serial"]);
    before["serial"] = after["serial"];
    EXPECT_EQ(before, after);
}

// The game keeps the last farm's records in a list that a login or a visit leaves out.
TEST(Accounts, ALoginAndAVisitBringTheEmptyListsToo) {
    TestFolder folder;
    common::Clock clock(1'800'000'000);
    server::Server server({folder.path, CONTENT, &clock});
    Player player(server), host(server);
    // Both farms begin without pets, and the lists of pets must be in the answer all the same.
    const json login = player.begin(R"({"pets": []})");
    host.begin(R"({"pets": []})");
    const json visit =
        player.get("getFriendData.php", {{"userId", player.userId}, {"friendId", host.userId}});

    for (const char* list : {"updatedFields", "updatedDecos", "updatedMonsters", "updatedRequests"})
        EXPECT_TRUE(login.contains(list) && visit.contains(list)) << list;
    for (const char* member : {"updatedPets", "updatedfriendAp", "updatedPresentAp"})
        EXPECT_TRUE(visit.contains(member)) << member;
    for (const char* member : {"updatedActions",
                               "updatedItems",
                               "updatedInventories",
                               "updatedTempInvens",
                               "ownerQuests",
                               "completedQuests",
                               "updatedCraftQuests",
                               "craftQuestCondition",
                               "updatedPetCollection",
                               "updatedSocialFriends",
                               "updatedCraftSlots",
                               "updatedCraftSlotData",
                               "ownerPets",
                               "cityPets",
                               "ownerStockPets",
                               "sheepartPets",
                               "updatedTradingPetList",
                               "updatedCharmBattlePets",
                               "updatedSendRequests",
                               "updatedPostboxes"})
        EXPECT_TRUE(login.contains(member)) << member;
}

TEST(Accounts, LetNobodyElseIn) {
    TestFolder folder;
    common::Clock clock(1'800'000'000);
    server::Server server({folder.path, CONTENT, &clock});
    Player player(server), other(server);
    player.begin();
    other.begin();

    const std::string oldKey = player.loginKey;
    Player thief(server);
    thief.userId = player.userId;
    // A secret key that belongs to another user gets the same answer as a user who does not exist.
    thief.secretKey = other.secretKey;
    EXPECT_EQ(errorOf(thief.login()), "user not registered");
    thief.loginKey = other.loginKey;
    EXPECT_EQ(errorOf(thief.care("touchPet.php")), "invalid loginKey");
    EXPECT_EQ(errorOf(other.ask("bathPet.php", {{"userId", player.userId}, {"farmId", "1"}, {"petId", "0"}})),
              "invalid loginKey");

    // A new login renews the key; the old one stays valid for requests in flight.
    player.login();
    // The key from before the second login still works at once, and no longer after 31 seconds.
    thief.loginKey = oldKey;
    EXPECT_EQ(errorOf(thief.care("touchPet.php")), "none");
    clock.advance(31);
    EXPECT_EQ(errorOf(thief.care("touchPet.php")), "invalid loginKey");
    // Another device knows no old key: its login invalidates the first key at once.
    Player device(server);
    device.userId = player.userId;
    device.secretKey = player.secretKey;
    device.login();
    EXPECT_EQ(errorOf(player.care("touchPet.php")), "invalid loginKey");

    EXPECT_TRUE(server.command("account " + device.userId + " block 60"));
    EXPECT_EQ(errorOf(device.care("touchPet.php")), "block user");
    EXPECT_EQ(device.login()["user"]["remainingBlockEnd"], 60);
    clock.advance(60);
    // The block ends with its sixtieth second, not after it.
    EXPECT_EQ(device.login()["state"], "ok");
}

using Operator = ServerTest;

// Both suites use the fixture ServerTest under a second name, so that the test names read as
// sentences.
TEST_F(Operator, MakesATesterSendsAWolfAndEndsALogin) {
    player.begin();
    const auto isTester = [&](const std::string& userId) {
        return json::parse(server.answer({"/isTester.php", "", "userId=" + userId}).body)["isTester"];
    };
    EXPECT_TRUE(server.command("account " + player.userId + " tester"));
    EXPECT_EQ(isTester(player.userId), 1);
    EXPECT_EQ(isTester("1"), 0);

    Player guest(server);
    guest.begin();
    guest.get("getFriendData.php", {{"userId", guest.userId}, {"friendId", player.userId}});
    EXPECT_TRUE(server.command("wolf " + player.userId));
    // The wolf is marked as new in the first answer the owner gets after it came. The guest's
    // answer in between has it too, and at the owner's next login it is still there but without
    // the mark.
    EXPECT_EQ(player.login()["updatedMonsters"][0]["isNewMonster"], true);
    EXPECT_EQ(guest.care("touchPet.php")["updatedMonsters"].size(), 1u) << "a guest sees it come";
    EXPECT_FALSE(player.login()["updatedMonsters"][0].contains("isNewMonster"));

    EXPECT_TRUE(server.command("account " + player.userId + " elsewhere"));
    EXPECT_EQ(errorOf(player.care("touchPet.php")), "invalid loginKey");
}

TEST_F(Operator, CanDoNothingForAPlayerWhoDoesNotExist) {
    for (const char* command : {"account 77777 ok", "wolf 77777", "give 77777 6 5"})
        EXPECT_FALSE(server.command(command)) << command;
}

using ClosedAccounts = ServerTest;

TEST_F(ClosedAccounts, NeitherBuyNorVisit) {
    player.begin();
    Player other(server);
    other.begin();
    // One set of parameters serves all four requests, which differ in whom they name: a friend, an
    // npc or the player alone.
    const Player::Parameters me = {{"userId", player.userId}, {"friendId", other.userId}, {"npcId", "-2"}};
    const auto expectErrors = [&](const char* error) {
        for (const char* name :
             {"levelUp.php", "getFriendData.php", "npcFarmVisit.php", "cancleUnregisterUser.php"})
            EXPECT_EQ(errorOf(player.ask(name, me)), error) << name;
    };
    server.command("account " + player.userId + " block");
    expectErrors("block user");
    // This replaces the block. For 59 seconds a login still works and tells of the coming end;
    // with the sixtieth the account is gone, and a request to call the removal off comes too late.
    server.command("account " + player.userId + " unregister 60");
    clock.advance(59);
    EXPECT_EQ(player.login()["state"], "unregister");
    clock.advance(1);
    expectErrors("user not registered");
    EXPECT_EQ(errorOf(player.login()), "user not registered");
    EXPECT_EQ(
        errorOf(other.ask("getFriendData.php", {{"userId", other.userId}, {"friendId", player.userId}})),
        "no friend");
}

TEST(Accounts, HaveNamesThatCanBeRead) {
    TestFolder folder;
    server::Server server({folder.path, CONTENT});
    Player player(server);
    player.begin();
    // Ten letters are the most, counted as letters and not as bytes: ten of these take 30 bytes in
    // UTF-8 and pass, eleven do not. Names without a visible letter fail, also when the blank is
    // the wide space U+3000, and so does a line break inside a name.
    const std::pair<std::string, bool> cases[] = {
        {"もも", true},
        {"めめめめめめめめめめ", true},
        {"めめめめめめめめめめめ", false},
        {"", false},
        {" \u3000", false},
        {"a\nb", false},
        {"a" + std::string(1000, '\x80'), false}, // one letter, by its first byte
    };
    for (const auto& [name, isAvailable] : cases) {
        const json answer = player.get("checkPetName.php", {{"userId", player.userId}, {"petName", name}});
        EXPECT_EQ(answer["isAvailableName"], isAvailable) << name;
    }
}

}
