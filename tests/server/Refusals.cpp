/*
 * Lets two requests collide: the first changes something on a farm, and the second, sent by
 * somebody who doesn't know of it yet, must be refused. The fixture prepares a host and two
 * visiting friends, and act() turns a name and an id into a request that fits many endpoints. The
 * test runs pairs of such deeds on one and the same farm and looks into the refusal for the lists
 * that bring the loser up to date. A request with a wrong login key comes last and must get no
 * such news.
 */
#include "Player.h"

#include <gtest/gtest.h>

namespace {

// A host, and two friends of theirs who can reach the crops and the sheep.
struct Refusals : ServerTest {
    // The host is the inherited player under another name, not a fourth one.
    Player &host = player, quick{server}, slow{server};

    void SetUp() override {
        // Each thing here serves a case below: a withered, a ripe and an empty field, two sheep
        // due for a bath, a lamb due for milk, and a wolf that falls at one blow.
        host.begin(R"({"level": 12, "farm": {"farmSize": 12}, "wolf": {"hp": 1}, "decos": [],
            "fields": [{"x": 0, "y": 6, "state": "withered", "cropTypeId": 104}, {"x": 4, "y": 6, "state": "beared", "cropTypeId": 104},
                       {"x": 8, "y": 6}],
            "pets": [{"adult": true, "passBath": 9000}, {"petTypeId": 21, "passFeedComplete": 3600},
                     {"adult": true, "passBath": 9000}, {"adult": true}]})");
        // The guests begin after the host because their plan links them to the host's id. Both
        // visit before any deed is done.
        for (Player* guest : {&quick, &slow}) {
            guest->begin(R"({"pets": [{"adult": true, "passFeedComplete": 9}, {"adult": true}],
                             "others": [{"link": "accept", "userId": )" +
                         host.userId + "}]}");
            guest->get("getFriendData.php", {{"userId", guest->userId}, {"friendId", host.userId}});
        }
    }

    // Any command of a player for somebody's field, pet or wolf.
    json act(Player& who, const std::string& name, const Player& owner, const std::string& id) {
        // One person goes out under several names, as the endpoints differ in what they call the
        // owner and the actor. For feedPet the id means the field to eat from, so the pet is fixed
        // to the guest's first, number 0.
        return who.ask(name + ".php", {{"userId", owner.userId},
                                       {"actorUserId", who.userId},
                                       {"senderId", who.userId},
                                       {"actorId", who.userId},
                                       {"targetUserId", owner.userId},
                                       {"recverId", owner.userId},
                                       {"fieldUserId", host.userId},
                                       {"monsterType", "1"},
                                       {"farmId", "1"},
                                       {"fieldId", id},
                                       {"petId", name == "feedPet" ? "0" : id}});
    }
};

}

// Whoever comes too late learns why, and sees how things stand: their next tap is about what is really there.
TEST_F(Refusals, BringAllThatWasStale) {
    // The server gives out the field ids, so they are read back. The fields come in the order of
    // the plan: the second is ripe, the third empty.
    const json fields = host.login()["updatedFields"];
    const std::string ripe = fields[1]["fieldId"].dump(), empty = fields[2]["fieldId"].dump();
    struct Deed {
        Player &who, &owner;
        const char* name;
        std::string id;
    };
    // The cases run in this order on one farm and spoil what they touch, so they use different
    // sheep and fields. The last one leans on the one before: the host has sent nothing since the
    // wolf was beaten, and therefore finds updatedMonsters in the refusal too.
    const struct {
        Deed first, second;
        const char* error;
        std::vector<const char*> shown;
    } CASES[] = {
        {{quick, host, "helpFriendCrop", "0"},
         {slow, host, "helpFriendCrop", "0"},
         "already helped",
         {"updatedFields"}},
        {{quick, host, "HelpBathFriendPet", "0"},
         {slow, host, "HelpBathFriendPet", "0"},
         "already helped",
         {"updatedPets"}},
        {{host, host, "jjujjuPet", "1"},
         {slow, host, "HelpJJujjuFriendPet", "1"},
         "already helped",
         {"updatedPets"}},
        {{host, host, "stockPet", "2"}, {slow, host, "HelpBathFriendPet", "2"}, "argument", {"removedPets"}},
        {{host, host, "sellField", empty},
         {slow, host, "helpFriendCrop", empty},
         "field has changed",
         {"removedFields"}},
        {{quick, host, "attackMonster", ""},
         {slow, host, "attackMonster", ""},
         "not found monster",
         {"updatedMonsters"}},
        {{quick, quick, "feedPet", ripe},
         {host, host, "harvestCrop", ripe},
         "thief is eating",
         {"updatedFields", "updatedPets", "updatedMonsters"}}, // the thief, and news of another thing
    };
    const auto run = [this](const Deed& deed) { return act(deed.who, deed.name, deed.owner, deed.id); };
    for (const auto& [first, second, error, shown] : CASES) {
        SCOPED_TRACE(second.name + std::string(" ") + error);
        // If the first deed failed, the refusal of the second would prove nothing about being
        // late.
        EXPECT_EQ(errorOf(run(first)), "none");
        const json refusal = run(second);
        EXPECT_EQ(errorOf(refusal), error);
        // A missing list falls back to an empty one and fails the check just the same.
        for (const char* list : shown)
            EXPECT_FALSE(refusal["reloadInfo"].value(list, json::array()).empty()) << list;
    }

    // From here on the host's requests no longer prove who sends them, so a refusal must not tell
    // how the farm stands. This has to stay at the end, as the key is not put back.
    host.loginKey = host.userId + "k";
    EXPECT_FALSE(run({host, host, "harvestCrop", ripe}).contains("reloadInfo"))
        << "anybody may have sent this";
}
