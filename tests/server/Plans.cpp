/*
 * Checks the plans that set up players for tests, and the rewards that the server grants. The plan
 * tests go through the server: setPlan() reads and checks the text, and the next account created
 * uses it up. The reward test works below that, with a World and Calls of its own, because it
 * needs to see what is stored between two grants. Both compare the answers with the content files
 * where the numbers come from there.
 */
#include "Player.h"
#include "common/records/types/Farm.h"
#include "server/core/Feature.h"
#include "server/model/Rewards.h"

namespace {

using Plans = ServerTest;

TEST_F(Plans, ChangeWhatTheyNameForTheNextPlayerOnly) {
    const json farm = player.begin(R"({"level": 7, "items": [[6, 5]], "fields": [{}, {}, {"x": 5, "y": 5}],
        "pets": [{}, {"petTypeId": 3, "fullQuality": true, "inInventory": true}]})");
    EXPECT_EQ(farm["user"]["level"], 7);
    EXPECT_EQ(total(farm, 6), 5);
    EXPECT_EQ(total(farm, 8), 10);
    EXPECT_EQ(farm["updatedFields"].size(), 3u);
    // One of the two pets is in the inventory, so only the other is counted on the farm; the first
    // is found among the stock pets.
    EXPECT_EQ(farm["cityPets"].size(), 1u);
    EXPECT_EQ(farm["ownerStockPets"][0]["quality"], 15);
    EXPECT_EQ(farm["ownerStockPets"][0]["growPoint"], 4);
    // Another player on the same server starts at level 1, so the plan was spent on the first.
    EXPECT_EQ(Player(server).begin()["user"]["level"], 1);
}

TEST_F(Plans, MistakesAreNamed) {
    // The second text is only a part of the expected message. The cases range from a missing file
    // and broken JSON to well-formed plans that name something that does not exist.
    const std::pair<const char*, const char*> CASES[] = {
        {"tests/plans/nobody.json", "can't read tests/plans/nobody.json"},
        {R"({"level": )", "parse error"},
        {R"({"levl": 3})", "levl is read by nobody"},
        {R"({"pets": [{"petTypeId": 777}]})", "there is no breed 777"},
        {R"({"fields": [{"state": "ripe"}]})", "fields[0].state should be a known word"},
        {R"({"fields": [{"x": 1, "y": 1}]})", "cannot stand there"},
        {R"({"questsDone": 3})", "questsDone should be a list"},
        {R"({"wolf": {"hq": 1}})", "wolf.hq is read by nobody"},
        {R"({"questsDone": [77777]})", "there is no quest 77777"},
        {R"({"guestbook": [{"writer": 77777, "message": "a"}]})", "user not registered"},
    };
    for (const auto& [plan, mistake] : CASES) {
        try {
            // The mistake must come out here, before any account is created. If nothing is thrown,
            // the next line reports the plan.
            server.setPlan(plan);
            ADD_FAILURE() << plan;
        } catch (const std::invalid_argument& error) {
            EXPECT_NE(std::string(error.what()).find(mistake), std::string::npos) << error.what();
        }
    }
}

TEST_F(Plans, TheVeteranHasDoneTheQuestsOfEveryLockedButton) {
    // The base brings in the veteran's plan, and the level given beside it wins over the one in
    // the file.
    const json farm = player.begin(R"({"base": "tests/plans/veteran.json", "level": 21})");
    EXPECT_EQ(farm["user"]["level"], 21);
    std::vector<common::Id> done;
    for (const json& quest : farm["completedQuests"]) done.push_back(quest["questTypeId"].get<int>());
    const server::Content content = server::loadContent(CONTENT);
    // Comparing with an empty list instead of asking for empty() makes a failure print the
    // mistakes.
    EXPECT_EQ(content.mistakes, std::vector<std::string>());
    for (const common::UiLockInfo& button : content.data.uiLockInfoList)
        for (const common::Id& quest : button.lockBy->questDone)
            EXPECT_EQ(std::ranges::count(done, quest), 1) << button.id;
}

TEST(Rewards, OfEveryKindAreStoredAndAnswered) {
    // The database lives in memory and goes with the test. The user has to be saved before a Call
    // can take it as its player.
    server::World world{server::Storage(":memory:"), server::loadContent(CONTENT),
                        common::CipherKeys::random().fieldCipher()};
    world.storage.save(1001, common::UserRecord{.userId = 1001});
    // Each grant gets a fresh Call, so the second knows of the first only through what was stored.
    // The item changes are added by hand because no server finishes the answer here.
    const auto grant = [&] {
        server::Call call(world, {});
        call.setPlayer(1001);
        server::grant(
            call, {{common::Attr::ITEM, 101, 30}, {common::Attr::DECO, 32, 6}, {common::Attr::PET, 2, 1}});
        call.items.addChangesTo(call.answer);
        return json::parse(call.answer.text());
    };
    // Declarators are evaluated from left to right, so first really is the earlier grant. Only
    // that one meets breed 2 as new for the collection.
    const json first = grant(), second = grant();
    EXPECT_EQ(first["updatedPetCollection"].size(), 1u);
    EXPECT_FALSE(second.contains("updatedPetCollection"));
    EXPECT_FALSE(second.contains("updatedPets"));
    EXPECT_NE(first["updatedStockPets"][0]["petId"], second["updatedStockPets"][0]["petId"]);
    EXPECT_EQ(total(second, 101), 60);
    std::string slots;
    for (const json& slot : second["updatedInventories"])
        slots +=
            slot["invenType"].get<std::string>() + slot["slotIndex"].dump() + "=" + slot["num"].dump() + " ";
    // Two grants make 60 items and 12 decorations. Slots fill up to 50 and 10 here, so the rest,
    // 10 and 2, goes into a second slot.
    EXPECT_EQ(slots, "deco1=10 deco2=2 item1=50 item2=10 ");
}

}
