/*
 * Works a farm through the server's endpoints: planting and harvesting, moving and selling fields,
 * feeding a sheep, building houses, and what a guest gets to see of it. Each test describes its
 * farm to begin() or takes the default one, then advances a simulated clock instead of waiting.
 * The server keeps the state between requests, so the steps of a test build on each other and
 * can't be reordered.
 */
#include "Player.h"
#include "common/records/types/Crop.h"
#include "server/content/Content.h"

namespace {

// The carrot has the same number as a crop and as an item, so CARROT serves for its growing time
// and for the harvest.
constexpr int GOLD = 6, EXP = 7, CANDY = 8, CARROT = 101;

// Takes the time from the real content, so the tests survive a change of balance. The crop must
// exist there, as the result of the search is used unchecked.
int growDuration(int cropTypeId) {
    static const server::Content content{CONTENT};
    return content.data.cropTypeList.find(cropTypeId)->growDuration;
}

struct Farms : ServerTest {
    // A command for a thing of the player's farm.
    json work(const std::string& name, Player::Parameters parameters) {
        // Names the player as both owner and actor, so the callers pass only what is special to
        // the command.
        parameters.insert(parameters.end(),
                          {{"userId", player.userId}, {"farmId", "1"}, {"actorUserId", player.userId}});
        return player.ask(name, parameters);
    }
    // Hands out plenty of experience, item 7, and then asks for one level-up after the other. The
    // loop ends only when the level is reached, so the experience must suffice for it.
    void rise(int level) {
        server.command("give " + player.userId + " 7 100000");
        while (player.get("levelUp.php", {{"userId", player.userId}})["user"]["level"] < level) {
        }
    }
};

TEST_F(Farms, AFieldIsWorkedBoughtAndSold) {
    player.begin();
    const Player::Parameters field = {{"fieldId", "0"}}, carrots = {{"fieldId", "0"}, {"cropTypeId", "101"}};

    EXPECT_EQ(errorOf(work("harvestCrop.php", field)), "field has changed");
    EXPECT_EQ(errorOf(work("plantCrop.php", {{"fieldId", "0"}, {"cropTypeId", "104"}})),
              "argument"); // level 3
    EXPECT_EQ(total(work("plantCrop.php", carrots), GOLD), 996);
    EXPECT_EQ(errorOf(work("plantCrop.php", carrots)), "argument");
    // Ten seconds early it is still growing; when exactly the full time has passed it can be
    // harvested.
    clock.advance(growDuration(CARROT) - 10);
    EXPECT_EQ(work("getField.php", field)["updatedFields"][0]["state"], "growing");
    clock.advance(10);
    const json harvest = work("harvestCrop.php", field);
    EXPECT_EQ(harvest["updatedFields"][0]["state"], "ready");
    EXPECT_EQ(total(harvest, CARROT), 7);
    EXPECT_EQ(total(harvest, EXP), 1);
    EXPECT_EQ(harvest["updatedActions"][0]["actionId"], 2);

    work("plantCrop.php", carrots);
    // Clearing a crop that still grows costs one candy, and so does the magic two lines below: 9
    // are left, then 8.
    EXPECT_EQ(total(work("clearCrop.php", field), CANDY), 9);
    work("plantCrop.php", carrots);
    EXPECT_EQ(total(work("useMagicToCrop.php", field), CANDY), 8);

    // A new player has all four fields that the first level allows.
    const Player::Parameters bought = {{"fieldId", "-1"}, {"fieldTypeId", "0"}, {"x", "0"}, {"y", "8"}};
    EXPECT_EQ(errorOf(work("buyField.php", bought)), "argument");
    rise(2);
    const json fifth = work("buyField.php", bought);
    ASSERT_EQ(errorOf(fifth), "none");
    const std::string fieldId = fifth["updatedFields"][0]["fieldId"].dump();
    const auto move = [&](const char* x, const char* y) {
        return errorOf(work("moveField.php", {{"fieldId", fieldId}, {"x", x}, {"y", y}}));
    };
    EXPECT_EQ(move("1", "2"), "cannot move field");          // the house stands there,
    EXPECT_EQ(move("9", "8"), "cannot move field");          // the farm ends here,
    // The number still fits into 32 bits, so it is the check of the farm's bounds that has to
    // refuse it, not the reading of the number.
    EXPECT_EQ(move("2000000000", "0"), "cannot move field"); // and long before there.
    EXPECT_EQ(move("1", "8"), "none");                       // Its own tiles are not in its way.
    // The field is removed from where the last successful move put it, so the refused moves have
    // left no trace.
    EXPECT_EQ(work("sellField.php", {{"fieldId", fieldId}})["removedFields"][0]["x"], 1);
    EXPECT_EQ(errorOf(work("sellField.php", {{"fieldId", fieldId}})), "field has changed");
    EXPECT_EQ(player.login()["updatedFields"].size(), 4u);
}

TEST_F(Farms, ABeginnersRipeCropKeepsAndAgesOnlyFromTheEndOfThat) {
    // The crop has been ripe for 90000 seconds, 25 hours, far longer than carrots stay fresh.
    player.begin(
        R"({"level": 5, "fields": [{"state": "beared", "cropTypeId": 101, "passUpdatedAt": 90000}]})");
    const auto state = [&] { return player.login()["updatedFields"][0]["state"]; };
    EXPECT_EQ(state(), "beared");
    // Level 6 ends the protection. If the crop's age counted from its ripening, it would wither at
    // once; instead it begins to age now and is gone 7300 seconds later.
    rise(6);
    EXPECT_EQ(state(), "beared");
    clock.advance(7300);
    EXPECT_EQ(state(), "withered");
}

TEST_F(Farms, ASheepEatsFromAField) {
    player.begin(R"({"pets": [{"adult": true}]})");
    const Player::Parameters field = {{"fieldId", "0"}};
    work("plantCrop.php", {{"fieldId", "0"}, {"cropTypeId", "101"}});
    clock.advance(growDuration(CARROT));
    const Player::Parameters meal = {{"fieldUserId", player.userId}, {"fieldFarmId", "1"}, {"fieldId", "0"}};
    const json start = player.care("feedPet.php", meal);
    ASSERT_EQ(start["updatedPets"][0]["state"], "eat") << start;
    // While the sheep eats, the field can't be harvested, moved or sold.
    EXPECT_EQ(errorOf(work("harvestCrop.php", field)), "field has changed");
    EXPECT_EQ(errorOf(work("moveField.php", {{"fieldId", "0"}, {"x", "0"}, {"y", "8"}})),
              "cannot move field");
    EXPECT_EQ(errorOf(work("sellField.php", field)), "cannot sell field");

    // Candy would end the meal at once, but none is taken for one that ends by itself in a moment.
    clock.advance(6);
    const json end = work("useMagicToEat.php", field);
    EXPECT_EQ(total(end, CANDY), -1);
    // The meal is over and leaves a field that has to be cleared before it is ready again.
    EXPECT_EQ(end["updatedFields"][0]["state"], "done");
    EXPECT_EQ(end["updatedPets"][0]["state"], "idle");
    EXPECT_EQ(end["updatedPets"][0]["woolGrowingTime"], 60);
    EXPECT_EQ(work("clearCrop.php", field)["updatedFields"][0]["state"], "ready");
}

TEST_F(Farms, NobodyPaysForTheSecondsBetweenTwoClocks) {
    // Fields 0 and 1 are ripe and close to withering, and field 2 has just been planted. The two
    // alike are needed because a harvest empties the first.
    player.begin(R"({"level": 12, "fields": [{"state": "beared", "cropTypeId": 101, "passUpdatedAt": 7190},
        {"fieldId": 1, "state": "beared", "cropTypeId": 101, "passUpdatedAt": 7190},
        {"fieldId": 2, "state": "growing", "cropTypeId": 101}]})");
    // One second is missing until field 2 is ripe. Both commands must treat it as ripe: they
    // return the crop untouched and take no candy.
    clock.advance(growDuration(CARROT) - 1);
    for (const char* name : {"useMagicToCrop.php", "clearCrop.php"}) {
        const json answer = work(name, {{"fieldId", "2"}});
        EXPECT_EQ(answer["updatedFields"][0]["state"], "beared") << name;
        EXPECT_EQ(total(answer, CANDY), -1) << name;
    }
    // Field 0 is still accepted at the edge of its freshness. A minute later the same request for
    // its twin is refused, so the tolerance is short.
    EXPECT_EQ(errorOf(work("harvestCrop.php", {{"fieldId", "0"}})), "none");
    clock.advance(60);
    EXPECT_EQ(errorOf(work("harvestCrop.php", {{"fieldId", "1"}})), "field has changed");
}

TEST_F(Farms, AGuestSeesWhatTheHostDoes) {
    player.begin(R"({"fields": [{}], "pets": [{}, {}], "decos": [{"decoTypeId": 3, "x": 0, "y": 0}]})");
    Player guest(server);
    guest.begin();
    // From this visit on, the guest's requests for mail also bring the changes on the host's farm.
    guest.get("getFriendData.php", {{"userId", guest.userId}, {"friendId", player.userId}});
    work("plantCrop.php", {{"fieldId", "0"}, {"cropTypeId", "101"}});
    work("stockPet.php", {{"petId", "1"}});
    work("moveDeco.php", {{"decoId", "1"}, {"x", "4"}, {"y", "0"}, {"direction", "0"}});
    const json news = guest.get("getPostboxList.php", {{"userId", guest.userId}});
    EXPECT_EQ(news["updatedFields"][0]["state"], "growing");
    // For a guest, a pet that goes into the stock simply disappears. The stock itself is the
    // host's business and isn't sent, as the check below shows.
    EXPECT_EQ(news["removedPets"][0]["petId"], 1);
    EXPECT_EQ(news["updatedDecos"][0]["x"], 4);
    EXPECT_FALSE(news.contains("updatedStockPets"));

    // The host's own regular request must not count as a change, and news that the guest has
    // already had aren't sent again.
    player.get("checkCurrentFarmFriendAction.php",
               {{"connectUserId", player.userId}, {"userId", player.userId}});
    EXPECT_FALSE(guest.get("getPostboxList.php", {{"userId", guest.userId}}).contains("updatedFields"))
        << "nothing has changed";
}

TEST_F(Farms, QuestsCountOnlyWhatHadAnEffect) {
    // The last bath and the last touches were 25 hours ago, so each kind of care has an effect
    // once.
    player.begin(
        R"({"base": "tests/plans/veteran.json", "pets": [{"adult": true, "passBath": 90000, "passTouch": 90000}],
        "decos": [{"decoTypeId": 31, "passTouchedAt": 90000}, {"decoTypeId": 1}]})");
    for (const char* name : {"bathPet.php", "touchPet.php", "touchDeco.php"}) {
        // The repetition follows without any time passing. It is still answered with ok, but it
        // must not count for a quest.
        for (const bool isFirst : {true, false}) {
            const json answer = player.care(name, {{"decoId", "1"}});
            EXPECT_EQ(answer["state"], "ok") << name;
            EXPECT_EQ(answer.contains("updatedActions"), isFirst) << name;
        }
    }
    // Looking at one's own farm doesn't count as visiting a friend.
    EXPECT_FALSE(work("getFriendData.php", {{"friendId", player.userId}}).contains("updatedActions"));
}

TEST_F(Farms, AHouseIsBuiltAndKeptWhileItIsNeeded) {
    player.begin();
    const json first = player.login()["updatedDecos"][0];
    // The only house can't be sold. The same request succeeds at the end of the building, when a
    // second one stands.
    EXPECT_EQ(errorOf(work("sellDeco.php", {{"decoId", first["decoId"].dump()}})), "argument");

    const auto buy = [&](const char* type, const char* x, const char* y) {
        return work("buyDeco.php", {{"decoTypeId", type}, {"x", x}, {"y", y}, {"direction", "0"}});
    };
    EXPECT_EQ(errorOf(buy("1", "2", "2")), "cannot buy there");
    // The house costs gold at once, though it is only a building site so far.
    const json site = buy("1", "0", "7");
    ASSERT_EQ(site["updatedDecos"][0]["state"], "building") << site;
    EXPECT_EQ(total(site, GOLD), 700);
    const Player::Parameters house = {{"decoId", site["updatedDecos"][0]["decoId"].dump()}};
    EXPECT_EQ(work("getDeco.php", house)["updatedDecos"][0]["state"], "building");
    EXPECT_EQ(errorOf(buy("1", "7", "7")), "argument"); // two houses are enough for a small farm
    clock.advance(30);
    Player visitor(server);
    visitor.begin();
    // The 30 seconds are over, but a visitor's look doesn't finish the house. The owner's own
    // request does that next.
    const json seen = visitor.get("getDeco.php", {house[0], {"userId", player.userId}, {"farmId", "1"}});
    EXPECT_EQ(seen["updatedDecos"][0]["state"], "building");
    EXPECT_EQ(work("getDeco.php", house)["updatedDecos"][0]["state"], "complete");
    // The sale raises the gold from 700 to 800.
    EXPECT_EQ(total(work("sellDeco.php", {{"decoId", first["decoId"].dump()}}), GOLD), 800);

    EXPECT_EQ(errorOf(work("extendFarm.php", {})), "expand locked");
    // Level 3 allows a single extension, to size 12; the next one is locked again.
    rise(3);
    EXPECT_EQ(work("extendFarm.php", {})["updatedFarms"][0]["farmSize"], 12);
    EXPECT_EQ(errorOf(work("extendFarm.php", {})), "expand locked");
}

}
