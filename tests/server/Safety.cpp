// What happens to a farm over the months: clocks jump, files rot, the game and its content change.
#include "Player.h"
#include "common/Log.h"
#include "common/Receipts.h"
#include "common/records/types/Deco.h"
#include "server/core/Call.h"

#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// GOLD is the number of the item type, as in the "items" of a plan and in total().
constexpr int GOLD = 6, DAY = 86400;

// Binary, so that two files can be compared byte for byte. A file that can't be opened reads as an
// empty string.
std::string readFile(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    return text.str();
}

// One player, whose server is stopped and started again.
struct Safety : testing::Test {
    // Keeps what the server logs, so that a test can look for a line or for silence.
    Safety() {
        common::setLogSink([this](std::string_view line) { log += std::string(line) + '\n'; });
    }
    // The sink points into this object. It must go before the members do: log is declared last and
    // therefore destroyed first, while the server is still there and could write to it.
    ~Safety() override { common::setLogSink({}); }

    // The old server has to be gone first, as a second one on the same folder refuses to start.
    // The optional builds the new one in the same place, so a reference to the old server names
    // the new one, and tests go on with their player after a restart.
    void start(const fs::path& content = CONTENT) {
        server.reset();
        server.emplace(server::Server::Options{folder.path, content, &clock});
    }
    // Gives the message of the failed start, or "it starts". An exception of another kind is not
    // caught and fails the test.
    std::string whyItDoesNotStart() try {
        start();
        return "it starts";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    json begin(const std::string& plan = "{}") {
        start();
        return player.emplace(*server).begin(plan);
    }
    // Opens a connection of its own for the length of the call, so records can be changed behind
    // the back of a running server.
    void sql(const std::string& statements) { server::Database(file).runScript(statements); }
    // The bodies of the records of player 1001, the one that begin() makes, strung together for a
    // comparison before and after.
    std::string records() {
        std::string all;
        server::Database(file).run("SELECT body FROM record WHERE owner = '1001'", {},
                                   [&](auto row) { all += row.text(0); });
        return all;
    }

    // The order of the members matters: they are destroyed from the last to the first, so the
    // player goes before the server, and the server before the clock it points to and the folder
    // that holds its files.
    TestFolder folder;
    const fs::path file = folder.path / "farms.db";
    common::Clock clock{1'800'000'000};
    std::optional<server::Server> server;
    std::optional<Player> player;
    std::string log;
};

TEST_F(Safety, TimersGoOnWhenTheClockIsSetBack) {
    begin();
    // Logs in anew at each call, so the value is what the server works out at that moment.
    const auto sinceMilk = [&] { return player->login()["ownerPets"][0]["passFeedComplete"]; };
    clock.advance(DAY);
    EXPECT_EQ(errorOf(player->care("jjujjuPet.php")), "none");
    clock.advance(100); // the server hears nothing in this time
    // The jump back counts as no time at all, and takes away none: 100 seconds before it and 20
    // after it make 120.
    clock.advance(-DAY);
    clock.advance(20);
    EXPECT_EQ(sinceMilk(), 120);

    server.reset();
    // The same while the server is down: going back a day leaves 120. Going forward does count, so
    // the hour that follows makes 120 + 3600 = 3720.
    clock.advance(-DAY);
    start();
    EXPECT_EQ(sinceMilk(), 120);
    server.reset();
    clock.advance(3600);
    start();
    EXPECT_EQ(sinceMilk(), 3720);
    EXPECT_EQ(errorOf(player->care("jjujjuPet.php")), "none");
}

TEST_F(Safety, AnUnreadableRecordRefusesAndStays) {
    // Each pair names a kind of record and the SQL expression that replaces its body: an unknown
    // state, a text cut short, a misspelt field, a word for a number, an object without fields,
    // and no object at all.
    const std::pair<std::string, std::string> CASES[] = {
        {"account", R"(replace(body, '"ok"', '"frozen"'))"},
        {"user", "substr(body, 1, 40)"},
        {"user", "replace(body, 'level', 'lewel')"},
        {"item", "json_set(body, '$.num', 'x')"},
        {"item", "'{}'"},
        {"pet", "'7'"},
    };
    begin();
    // Made while the records are still sound. The test later asks for a new copy of the damaged
    // file, and this one must not be overwritten.
    server->keepSoundCopy();
    const std::string copy = readFile(folder.path / "farms.sound.db");
    for (const auto& [kind, damage] : CASES) {
        SCOPED_TRACE(damage);
        const std::string where = " WHERE owner = '1001' AND kind = '" + kind + "';";
        // Puts the sound rows aside before it spoils them. The same condition serves both
        // statements, so exactly the rows that are changed can be brought back.
        sql("CREATE TABLE kept AS SELECT * FROM record" + where + "UPDATE record SET body = " + damage +
            where);
        const std::string before = records();
        EXPECT_EQ(errorOf(player->login()), "damaged record");
        // Refusing is not enough: the damaged text must stay as it is, neither mended nor replaced
        // by defaults, or nobody could rescue what is left in it.
        EXPECT_EQ(records(), before);
        server->keepSoundCopy();
        EXPECT_TRUE(readFile(folder.path / "farms.sound.db") == copy);
        // Restores the rows, so that the next case has one damage alone, and drops the table, as
        // the next case creates it again.
        sql("REPLACE INTO record SELECT * FROM kept; DROP TABLE kept");
    }
    EXPECT_NE(log.find("the record pet 0 of player 1001"), log.npos) << log;
}

TEST_F(Safety, ADamagedFileStopsTheServerWhichSaysTheWayBack) {
    // The file is missing, empty, cut in half, overwritten at its start, and overwritten behind
    // its first 4096 bytes. An fstream opened like this doesn't empty the file, so the rest of it
    // stays in the last two cases.
    const std::function<void()> DAMAGES[] = {
        [&] { fs::remove(file); },
        [&] { fs::resize_file(file, 0); },
        [&] { fs::resize_file(file, fs::file_size(file) / 2); },
        [&] { std::fstream(file) << "no database"; },
        [&] { std::fstream(file).seekp(4096) << std::string(4096, 'x'); },
    };
    begin(R"({"items": [[6, 4321]]})");
    start();
    for (const auto& damage : DAMAGES) {
        server.reset();
        damage();
        const std::string why = whyItDoesNotStart();
        // The message ends in a command for the shell, which the next line runs. This must be an
        // ASSERT: without "run: " the position would be npos, adding 5 would wrap it round to 4,
        // and a piece of some other message would be run.
        ASSERT_NE(why.find("run: "), why.npos) << why;
        ASSERT_EQ(std::system(why.substr(why.find("run: ") + 5).c_str()), 0);
        start();
        // The amount from the plan shows that the old farm is back, and not a new one in its
        // place.
        EXPECT_EQ(total(player->login(), GOLD), 4321);
    }
}

TEST_F(Safety, TheServerLeavesAloneWhatIsNotItsOwn) {
    begin();
    // The first server is still running on this folder, so the second must give up.
    EXPECT_THROW(server::Server({folder.path, CONTENT}), std::runtime_error);
    server.reset();

    // Makes the file look like one of a later release. The server must say so and leave each byte
    // alone.
    sql("PRAGMA user_version = 1000");
    const std::string newer = readFile(file);
    EXPECT_NE(whyItDoesNotStart().find("newer Lanholm"), std::string::npos);
    EXPECT_TRUE(readFile(file) == newer);

    // The file still has version 1000 here, so the complaint about the keys shows that they are
    // read before it. A broken key file must be kept and not replaced by new keys.
    std::ofstream(folder.path / "keys") << "half a key";
    EXPECT_NE(whyItDoesNotStart().find("keys can't be read"), std::string::npos);
    EXPECT_EQ(readFile(folder.path / "keys"), "half a key");
}

// The file was made by playing the first release: a new farm whose lamb had milk once. Never make it anew.
TEST_F(Safety, AFarmOfTheFirstReleaseLoads) {
    fs::create_directories(folder.path);
    // The path is relative, so the tests have to run in the root of the sources. The copy must
    // come before the first start, as copy_file() doesn't overwrite an existing file.
    fs::copy_file("tests/server/first-release.db", file);

    // An upgrade that fails halfway leaves nothing behind that would stop the next.
    sql("INSERT INTO counter VALUES ('last player', 0)");
    // The row just added stands in the way of the upgrade. With it gone, the same file must load
    // as if nothing had been tried.
    EXPECT_NE(whyItDoesNotStart(), "it starts");
    sql("DELETE FROM counter WHERE name = 'last player'");

    start();
    // Neither the failed start nor this one has logged a line.
    EXPECT_EQ(log, "");
    // The id and the key come out of the file. begin() is not called, as this farm must be met as
    // it was saved.
    const auto login = server->recoverLastLogin().value();
    player.emplace(*server).userId = login.userId.text();
    player->secretKey = login.secretKey;
    const json farm = player->login();
    ASSERT_EQ(farm["state"], "ok");
    EXPECT_EQ(total(farm, GOLD), 1000);
    EXPECT_EQ(farm["updatedFields"].size(), 4u);
    EXPECT_EQ(farm["updatedDecos"].size(), 5u);
    EXPECT_EQ(farm["ownerPets"][0]["name"], common::urlEncode("もこ"));
    // The lamb had milk once before, so this is its second growth point.
    EXPECT_EQ(player->care("jjujjuPet.php")["updatedPets"][0]["growPoint"], 2);
}

// A player could once move to a neighbour's farm, as the social network's second user on a device.
TEST_F(Safety, WhoHadMovedToANeighboursFarmFindsItAgainAndKeepsIt) {
    fs::create_directories(folder.path);
    fs::copy_file("tests/server/first-release.db", file);
    // Written before a server has touched the file, so the rows have the form of the first release
    // and go through the upgrade with the others. They give neighbour 2 an account and tie it to
    // the network's user 12.
    sql(R"(INSERT INTO record SELECT kind, '2', key, mark, savedAt, body FROM record WHERE kind = 'account';
           INSERT INTO record VALUES ('twitter link', '2', '0', 'linked12', 0,
               '{"userId": 2, "twitterId": "linked12", "retweets": 0, "rewardedUpTo": 0}'))");
    begin();
    // Signed with the server's own keys in the role of the social network, so the server accepts
    // the login as checked.
    const auto login = common::Receipt::sign(server->keys(), common::Receipt::SOCIAL_NETWORK,
                                             common::loginText("12", "token"));
    const json account = player->get("connectAccountByTwitterId.php",
                                     {{"twitterId", "12"}, {"token", "token"}, {"secret", login.signature}});
    EXPECT_EQ(account["userId"], 2);

    start(); // the other neighbours move in anew
    // The player goes on as user 2 with the key just handed out. The restart must not have put a
    // fresh neighbour in place of the farm.
    player->userId = "2";
    player->secretKey = account["key"];
    EXPECT_EQ(player->login()["state"], "ok");
}

TEST_F(Safety, KindsThatLeaveTheContentStrandNothing) {
    // Uses each kind that will leave: crop 102 in the field and as a wish, breed 3, and three
    // decorations, one of them also in store and one with a sheep in it.
    begin(R"({"fields": [{"state": "beared", "cropTypeId": 102}], "storedDecos": [[41, 2]],
        "decos": [{"decoTypeId": 2}, {"decoTypeId": 41}, {"decoTypeId": 71}],
        "pets": [{"adult": true, "passFeedComplete": 9}, {"petTypeId": 3, "wishItem": 102, "wasBox": true}, {"sheepartId": 3}]})");
    // The first sheep is still eating from the field when its crop disappears.
    ASSERT_EQ(errorOf(player->care("feedPet.php", {{"fieldUserId", player->userId}, {"fieldId", "0"}})),
              "none");

    // A copy, as the lists are going to be changed and the real content serves the other tests.
    const fs::path content = folder.path / "content";
    fs::copy(CONTENT, content, fs::copy_options::recursive);
    // A list that can't be read is a mistake, and takes nothing away.
    std::ofstream(content / "decoTypeList.json") << "[{";
    start(content);
    EXPECT_EQ(player->login()["updatedDecos"].size(), 3u);

    const std::pair<std::string, std::vector<int>> GONE[] = {{"cropTypeList", {102}},
                                                             {"itemTypeList", {102}},
                                                             {"decoTypeList", {2, 41, 71}},
                                                             {"petTypeList", {3}}};
    // Starts from the untouched lists, not from the copy, which also puts right the decoration
    // list broken above.
    for (const auto& gone : GONE) {
        json::array_t kinds = json::parse(readFile(CONTENT / (gone.first + ".json")));
        std::erase_if(kinds, [&](const json& kind) {
            return std::ranges::count(gone.second, kind["id"].get<int>()) > 0;
        });
        std::ofstream(content / (gone.first + ".json")) << json(kinds);
    }
    start(content);
    const json farm = player->login();
    // The field can be used again, and the sheep that ate from it is free instead of waiting for a
    // crop nobody knows.
    EXPECT_EQ(farm["updatedFields"][0]["state"], "ready");
    EXPECT_EQ(farm["ownerPets"][0]["state"], "idle");
    // The sheep of the lost breed stays, as one of breed 1 and with another wish. The one whose
    // building is gone waits in the stock.
    EXPECT_EQ(farm["ownerPets"][1]["petTypeId"], 1);
    EXPECT_EQ(farm["ownerPets"][1]["wasBox"], false);
    EXPECT_NE(farm["ownerPets"][1]["wishItem"], 102);
    EXPECT_EQ(farm["ownerStockPets"].size(), 1u);
    ASSERT_EQ(farm["updatedDecos"].size(), 1u);
    // Loads the reduced content once more to look up the one decoration left: a house that has
    // room for the two sheep still outside.
    const server::Content now(content);
    const auto* house = now.data.decoTypeList.find(farm["updatedDecos"][0]["decoTypeId"].get<int>());
    EXPECT_TRUE(house && house->population >= 2);
    for (const json& slot : farm["updatedInventories"])
        EXPECT_TRUE(slot["itemTypeId"] != 102 && slot["itemTypeId"] != 41) << slot;
    EXPECT_EQ(total(player->login(), GOLD), 1400); // four decorations, paid once

    json battle = json::parse(readFile(CONTENT / "server/battle.json"));
    // The first team leaves the ranking altogether, the next merely loses its sheep. The ranks
    // must close up and begin at 1, and the team without sheep still counts.
    battle["rankedTeams"].erase(0);
    battle["rankedTeams"][0]["pets"] = json::array(); // stays, as a team whose breeds are gone
    std::ofstream(content / "server/battle.json") << battle;
    clock.advance(DAY);
    start(content);
    player->login();
    const json ranking = player->get("getCharmBattleRanking.php", {{"userId", player->userId}});
    EXPECT_EQ(ranking["rankingInfoList"][0]["rank"], 1);
    EXPECT_EQ(ranking["rankingCount"], battle["rankedTeams"].size());
}

// Asks the storage directly, without a server. Saving the same id again replaces its place in the
// ranking, and whoever has turned social friends off is left out.
TEST(Scores, RankRecordsOfAllOwners) {
    using common::UserRecord;
    server::Storage storage(":memory:");
    const auto save = [&](int id, int level, bool isOpen = true) {
        storage.save(
            id, UserRecord{.userId = id, .level = level, .tutorialDone = true, .socialFriendOn = isOpen});
    };
    const auto levels = [](const std::vector<UserRecord>& users) {
        std::string text;
        for (const UserRecord& user : users) text += std::to_string(user.level) + ' ';
        return text;
    };
    for (int id = 1; id <= 9; ++id) save(id, id * 10);
    // What remains are the levels 80, 80, 70, 60, 50, 40, 30 and 5: player 1 has risen from 10,
    // player 2 is hidden, player 10 was hidden and has come back, and player 9 is removed.
    save(1, 80);
    save(2, 20, false);
    save(10, 5, false);
    save(10, 5);
    storage.remove(9, UserRecord());
    EXPECT_EQ(levels(storage.best<UserRecord>(3)), "80 80 70 ");
    // Two from above 30, then two from 30 downwards, the highest first. 20 is hidden and 10 has
    // become 80, so 5 comes next.
    EXPECT_EQ(levels(storage.near<UserRecord>(30, 2)), "50 40 30 5 ");
    EXPECT_EQ(storage.countAbove<UserRecord>(60), 3);
    EXPECT_EQ(storage.countAbove<UserRecord>(), 8);
}

}
