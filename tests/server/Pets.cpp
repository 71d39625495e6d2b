/*
 * Takes sheep through their lives on the player's farm, from milk and meals to wool, levels,
 * illness and buildings, and ends with a look at the neighbours' sheep and fields. Commands go
 * through care(), which means sheep 0, so plans put the sheep under test first. pet() then fetches
 * its record with a new login. Amounts are mostly compared with breed, taken from the same content
 * as the server's, so that a change to the data does not break the tests.
 */
#include "Player.h"
#include "common/records/types/Pet.h"
#include "server/content/Content.h"

namespace {

struct Pets : ServerTest {
    const server::Content content{CONTENT};
    // Refers into content, which must therefore be declared first and live as long.
    const common::PetType& breed = *content.data.petTypeList.find(1);

    json pet() { return player.login()["ownerPets"][0]; }

    // Gives milk one second after each feeding interval until the lamb is grown. The assertion
    // also prevents an endless loop, since refused milk would never raise growPoint. It leaves
    // only this function, not the test that called it.
    void growUp() {
        while (pet()["growPoint"] < breed.maxGrowPoint) {
            clock.advance(breed.babyFeedInterval + 1);
            ASSERT_EQ(player.care("jjujjuPet.php")["state"], "ok");
        }
    }
};

TEST_F(Pets, ALambGrowsUpEatsAndGivesWool) {
    player.begin();
    // Milk counts only when the lamb is hungry, as the first one is at once. A refusal changes nothing and
    // brings the true record.
    EXPECT_EQ(player.care("jjujjuPet.php")["state"], "ok");
    const json tooEarly = player.care("jjujjuPet.php");
    EXPECT_EQ(tooEarly["state"], "error");
    EXPECT_EQ(tooEarly["reloadInfo"]["updatedPets"][0]["growPoint"], 1);
    growUp();
    EXPECT_EQ(pet()["growPoint"], breed.maxGrowPoint);
    EXPECT_EQ(player.care("jjujjuPet.php")["state"], "error");

    EXPECT_EQ(player.care("harvestWool.php")["state"], "error");
    // One meal uses one unit of food, and both the total and the inventory slot must say 4.
    const json meal = player.care("feedItem.php", {{"itemTypeId", "101"}});
    EXPECT_EQ(total(meal, 101), 4);
    EXPECT_EQ(meal["updatedInventories"][0]["num"], 4);
    // Wool is refused after 57 seconds and given after 58, two seconds before a full minute.
    clock.advance(57);
    EXPECT_EQ(player.care("harvestWool.php")["state"], "error");
    clock.advance(1); // the game may be two seconds ahead
    const json wool = player.care("harvestWool.php");
    // The 1000 is what the player already had of item 6, since total() reads the new total and not
    // the gain.
    EXPECT_EQ(total(wool, 6), 1000 + breed.totalWoolPrice[0].amount);
    EXPECT_EQ(total(wool, 7), breed.exp);
    EXPECT_EQ(total(wool, 201), 1);
    EXPECT_EQ(wool["updatedPets"][0]["quality"], 1);
    EXPECT_EQ(player.care("harvestWool.php")["state"], "error");

    // Nothing is left of item 112. The news of a refusal is read from reloadInfo here because
    // ask() merges it into the answer only when the state is "ok".
    const json noFood = player.care("feedItem.php", {{"itemTypeId", "112"}});
    EXPECT_EQ(noFood["error"], "not enough item");
    EXPECT_EQ(total(noFood["reloadInfo"], 112), 0);
}

TEST_F(Pets, AStickerDoublesAllThatWoolBrings) {
    // The wool has already had its time to grow, and the player owns no items, so the totals in
    // the answer are the gains themselves.
    player.begin(R"({"pets": [{"adult": true, "woolGrowingTime": 60, "applySticker": true}], "items": []})");
    const json wool = player.care("harvestWool.php");
    EXPECT_EQ(total(wool, 7), 2 * breed.exp);
    EXPECT_EQ(total(wool, 201), 2 * breed.dropItem.harvest[0].num);
}

TEST_F(Pets, AShepherdRisesAndNeglectMakesIll) {
    // 150 portions are more than the 100 meals the loop may take, so food never runs out.
    player.begin(R"({"pets": [{"adult": true}], "items": [[103, 150]]})");
    int level = 1;
    for (int meal = 0; meal < 100 && level < 6; ++meal) {
        ASSERT_EQ(player.care("feedItem.php", {{"itemTypeId", "103"}})["state"], "ok");
        clock.advance(300);
        // Shears until the server refuses, as one meal may be good for more than one harvest.
        while (player.care("harvestWool.php")["state"] == "ok") {
        }
        // Asked after each meal, whether a level is due or not. total() gives -1 for an item that
        // did not change, so levelUp must be true exactly when item 8 was paid out.
        const json answer = player.get("levelUp.php", {{"userId", player.userId}});
        EXPECT_EQ(answer["levelUp"], total(answer, 8) > 0);
        level = answer["user"]["level"];
    }
    player.care("bathPet.php");
    // The loop also ends after 100 meals, so this makes sure that it ended because of the level.
    ASSERT_EQ(level, 6);
    EXPECT_EQ(pet()["quality"], breed.maxQuality);

    // Illness falls between 260300 and 260600 seconds here: 3 * 86400 + 1100 is still healthy, and
    // 300 more is not.
    clock.advance(3 * 86400 + 1100);
    EXPECT_EQ(pet()["state"], "idle");
    clock.advance(300);
    EXPECT_EQ(pet()["state"], "ill");
    EXPECT_EQ(player.care("healPet.php")["updatedPets"][0]["state"], "idle");
    // After healing the count starts again: healthy after one day, ill after four.
    clock.advance(86400);
    EXPECT_EQ(pet()["state"], "idle");
    clock.advance(3 * 86400);
    EXPECT_EQ(pet()["state"], "ill");
}

TEST_F(Pets, OneThatLivedInABuildingComesOutHealthy) {
    // The first sheep lives in the building and the second outside. The second shows that 30 days
    // are enough to fall ill.
    player.begin(R"({"level": 20, "decos": [{"decoTypeId": 71}, {"decoTypeId": 3}],
                     "pets": [{"adult": true, "sheepartId": 1}, {"adult": true}]})");
    clock.advance(30 * 86400);
    const json answer = player.care("renamePet.php", {{"petName", "もも"}});
    ASSERT_EQ(answer["updatedPets"].back()["state"], "ill") << "the one outside, and the game hears of it";
    ASSERT_EQ(player.care("moveOutSheepart.php")["state"], "ok");
    // Makes sure that the sheep in first place is the one that moved out, or the next check could
    // be about the other.
    EXPECT_EQ(pet()["petId"], 0);
    EXPECT_EQ(pet()["state"], "idle");
}

TEST_F(Pets, NeighboursAreThereToVisit) {
    player.begin();
    const json farm = player.get("getFriendData.php", {{"userId", player.userId}, {"externalId", "koharu"}});
    EXPECT_EQ(farm["user"]["userId"], 1);
    EXPECT_GE(farm["updatedPets"].size(), 3u);
    // A visitor sees the farm but not what its owner has in store.
    EXPECT_FALSE(farm.contains("updatedItems"));
    const json visit = player.get("npcFarmVisit.php", {{"userId", player.userId}, {"npcId", "-2"}});
    EXPECT_EQ(visit["updatedActions"][0]["num"], 2);
    EXPECT_EQ(player.ask("getFriendData.php", {{"userId", player.userId}, {"friendId", "77"}})["error"],
              "no friend");

    // The neighbours' crops ripen while the player looks on; their sheep are no one else's to shear.
    const json::array_t fields = farm["updatedFields"];
    const auto growing =
        std::ranges::find_if(fields, [](const json& field) { return field["state"] == "growing"; });
    // The iterator is dereferenced below, so the test must stop here if no crop is growing.
    ASSERT_NE(growing, fields.end());
    clock.advance(1200);
    const std::string fieldId = (*growing)["fieldId"].dump();
    const json ripe = player.get("getField.php", {{"userId", "1"}, {"farmId", "1"}, {"fieldId", fieldId}});
    EXPECT_EQ(ripe["updatedFields"][0]["state"], "beared");
    // Naming the neighbour as userId does not help: sheep 101 stays unshorn.
    EXPECT_EQ(player.ask("harvestWool.php", {{"userId", "1"}, {"farmId", "1"}, {"petId", "101"}})["state"],
              "error");
}

}
