/*
 * Plays a thief, a host and an unrelated witness against one server, and checks what each may do
 * about a pet that eats on the host's field. The fixture sets up the three accounts, and its
 * helpers send the feeding request, send the commands that follow it and read the host's record of
 * the visit. Each step changes the state that the next one meets, so the order of requests within
 * a test matters.
 */
#include "Player.h"

#include <gtest/gtest.h>

namespace {

// Three players of a village: the thief's pet 0 is hungry, and the host's fields are ripe.
struct Thieves : ServerTest {
    Player &host = player, thief{server}, witness{server};

    // The host begins first because the thief's setup contains its userId. The witness gets the
    // same pets but no link to the host, so it isn't refused for want of a hungry pet.
    void SetUp() override {
        // The tests name a field by its place in this list, counted from 0. Field 1 has a
        // fieldTypeId of its own and field 2 stands beside the decoration; both are refused as
        // targets. The single item 604 is the one that the trap test lays.
        host.begin(R"({"level": 12, "farm": {"farmSize": 12}, "items": [[604, 1]],
            "decos": [{"decoTypeId": 61, "x": 10, "y": 2}],
            "fields": [{"x": 0, "y": 6, "state": "beared", "cropTypeId": 104},
                       {"x": 2, "y": 6, "state": "beared", "cropTypeId": 104, "fieldTypeId": 1},
                       {"x": 8, "y": 2, "state": "beared", "cropTypeId": 104},
                       {"x": 4, "y": 6, "state": "beared", "cropTypeId": 104},
                       {"x": 0, "y": 9, "state": "beared", "cropTypeId": 104},
                       {"x": 2, "y": 9, "state": "beared", "cropTypeId": 112}]})");
        // A fragment without outer braces, so that the thief can add "others" to it. The 30 is the
        // start of the sum that is checked after a meal.
        const std::string hungry = R"("pets": [{"adult": true, "passFeedComplete": 9, "woolGrowingTime": 30},
                                               {"adult": true, "passFeedComplete": 9}])";
        thief.begin("{" + hungry + R"(, "others": [{"link": "accept", "userId": )" + host.userId + "}]}");
        witness.begin("{" + hungry + "}");
    }

    static json steal(Player& who, const Player& from, int fieldId, int petId = 0) {
        return who.ask("feedPet.php", {{"userId", who.userId},
                                       {"farmId", "1"},
                                       {"petId", std::to_string(petId)},
                                       {"fieldUserId", from.userId},
                                       {"fieldId", std::to_string(fieldId)}});
    }
    // Any of the commands about the thief's pet.
    json act(Player& who, const std::string& name) {
        // Only allowStealPet carries the caller as userId; the other commands name the thief there
        // and the caller in actorUserId and senderId. isStealSuccess is "true" even after a kick,
        // where the visit must still be recorded with isSteal false.
        return who.ask(name + ".php", {{"userId", name == "allowStealPet" ? who.userId : thief.userId},
                                       {"actorUserId", who.userId},
                                       {"senderId", who.userId},
                                       {"recverId", host.userId},
                                       {"petUserId", thief.userId},
                                       {"farmId", "1"},
                                       {"petFarmId", "1"},
                                       {"petId", "0"},
                                       {"isStealSuccess", "true"}});
    }
    // Needs a recorded visit: back() has no meaning on an empty array.
    json lastVisit() {
        return host
            .get("getMessageList.php", {{"ownerUserId", host.userId}, {"guestbookLog", "0"}})["StealCropList"]
            .back();
    }
};

}

TEST_F(Thieves, OnlyFriendsStealAndOnlyOneUnguardedGoldFieldADay) {
    EXPECT_EQ(errorOf(steal(witness, host, 0)), "no longer friends");
    EXPECT_EQ(errorOf(steal(thief, host, 1)), "cannot steal there");
    EXPECT_EQ(errorOf(steal(thief, host, 2)), "cannot steal there");
    EXPECT_EQ(steal(thief, host, 0)["updatedFriendAp"]["feed"], 0);
    // Pet 1 is sent because pet 0 is already out, so the refusal isn't about a busy pet.
    EXPECT_EQ(errorOf(steal(thief, host, 3, 1)), "not found friendAp");
    // This is 16 hours, 1 minute and 40 seconds, so it reaches midnight only if the clock starts
    // at 07:58:20 or later.
    clock.advance(57700); // past midnight
    EXPECT_EQ(errorOf(steal(thief, host, 5, 1)), "last pet");
}

TEST_F(Thieves, NobodyActsInAnothersPlace) {
    steal(thief, host, 0);
    // All of these are tried during the meal and must leave it untouched, or the host's
    // allowStealPet below would fail. The host's kickPet isn't among them, since it is refused
    // only once the host has allowed the meal.
    const std::pair<Player*, const char*> FORBIDDEN[] = {
        {&witness, "kickPet"},     {&witness, "allowStealPet"}, {&thief, "kickPet"},
        {&thief, "allowStealPet"}, {&thief, "reportStealPet"},  {&host, "reportStealPet"},
        {&thief, "returnPet"},     {&host, "returnPet"}};
    for (const auto& [who, name] : FORBIDDEN)
        EXPECT_EQ(act(*who, name)["state"], "error") << who->userId << name;
    EXPECT_EQ(act(host, "allowStealPet")["state"], "ok");
    EXPECT_EQ(act(host, "kickPet")["state"], "error");

    // The meal ends though nobody looks at the host's farm.
    clock.advance(20);
    // The 30 from the setup plus 600 for the meal.
    EXPECT_EQ(thief.login()["ownerPets"][0]["woolGrowingTime"], 630);
    EXPECT_EQ(act(witness, "returnPet")["state"], "error");
    EXPECT_EQ(act(thief, "returnPet")["removedCurrentPets"][0]["currentUserId"].dump(), thief.userId);
    EXPECT_EQ(lastVisit()["isSteal"], true);
    EXPECT_EQ(act(host, "returnPet")["updatedPets"][0]["currentUserId"].dump(), thief.userId)
        << "who sends it home a moment later has what they wanted, too";
}

TEST_F(Thieves, AKickRewardsTheReporterOnce) {
    steal(thief, host, 0);
    EXPECT_EQ(act(witness, "reportStealPet")["state"], "ok");
    EXPECT_EQ(errorOf(act(witness, "reportStealPet")), "already have same request");
    // The type joins the thief's id, farm 1 and pet 0: for id 7 it is "report_7_1_0". The report
    // has to come before the kick, which takes the request away.
    EXPECT_EQ(act(host, "kickPet")["removedRequests"][0]["requestType"], "report_" + thief.userId + "_1_0");
    EXPECT_EQ(act(host, "returnPet")["removedPets"].size(), 1u);
    EXPECT_EQ(lastVisit()["isKick"], true);
    EXPECT_EQ(lastVisit()["isSteal"], false);

    // The caller's address selects the type. For thief 7 these are "kicked_7_1_0" and
    // "result_report7_1_0", the second without an underscore before the id.
    const auto claim = [&](Player& who) {
        return who.ask("gainReportReward.php",
                       {{"recverId", who.userId},
                        {"senderId", host.userId},
                        {"requestType", &who == &thief ? "kicked_" + thief.userId + "_1_0"
                                                       : "result_report" + thief.userId + "_1_0"}});
    };
    EXPECT_EQ(errorOf(claim(thief)), "cannot find request");
    EXPECT_EQ(total(claim(witness), 6), 1100);
    EXPECT_EQ(errorOf(claim(witness)), "cannot find request");
}

TEST_F(Thieves, ATrapThatTheHostLaidIsMet) {
    host.get("useFunctionalItem.php",
             {{"userId", host.userId}, {"farmId", "1"}, {"fieldId", "0"}, {"itemTypeId", "604"}});
    EXPECT_EQ(steal(thief, host, 0)["updatedFields"][0]["useItemId"], 604);
    // Without a trap the same command from the thief is an error, as the test of forbidden
    // commands shows.
    EXPECT_EQ(act(thief, "kickPet")["updatedPets"][0]["state"], "frighten");
    EXPECT_EQ(lastVisit()["useItemId"], 604);
}

TEST_F(Thieves, AHostWhoHearsOfAMealTooLateIsNotAskedToEndIt) {
    steal(thief, host, 0);
    clock.advance(60);
    // The host sends nothing between the theft and this request, so the postbox answer itself has
    // to carry the finished field and pet.
    const json news = host.get("getPostboxList.php", {{"userId", host.userId}});
    EXPECT_EQ(news["updatedFields"].back()["state"], "done");
    EXPECT_EQ(news["updatedPets"].back()["state"], "idle");
}

TEST_F(Thieves, ASheepComesHomeFromAFarmThatIsGone) {
    steal(thief, host, 0);
    // Shows that the pet really was away, without which the check after the host's removal would
    // prove nothing.
    EXPECT_EQ(thief.login()["ownerPets"][0]["currentUserId"].dump(), host.userId);
    server.command("account " + host.userId + " unregister 60");
    clock.advance(61);
    const json pet = thief.login()["ownerPets"][0];
    EXPECT_EQ(pet["currentUserId"].dump(), thief.userId);
    EXPECT_NE(pet["state"], "eat");
}
