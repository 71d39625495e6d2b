/*
 * Checks how the server copes with being killed, with mistakes in its content and with faults
 * injected into its HTTP answers. The first test forks a child that feeds a sheep and reports
 * through a pipe, then compares the reopened folder with the last report. The second writes faulty
 * lists and looks for exact messages, and the third talks to a listener in the same process
 * through libcurl. Each test works in a TestFolder of its own.
 */
#include "Player.h"
#include "common/records/types/Crop.h"
#include "server/HttpListener.h"
#include "server/core/Feature.h"

#include <curl/curl.h>

#include <csignal>
#include <fstream>
#include <random>
#include <sys/wait.h>

namespace {

// An item that the login doesn't list counts as 0.
int countOf(const json& login, int itemTypeId) {
    for (const json& item : login["updatedItems"])
        if (item["itemTypeId"] == itemTypeId) return item["num"];
    return 0;
}

// Feeds a sheep until it is killed, and reports the food that is left after each "ok".
[[noreturn]] void feedForEver(const TestFolder& folder, common::Clock& clock, const Player& account,
                              int report) {
    // Runs in the forked child, with a server of its own on the folder. The copied id and key let
    // it go on with the existing account.
    server::Server server({folder.path, CONTENT, &clock});
    Player player(server);
    player.userId = account.userId;
    player.secretKey = account.secretKey;
    player.login();
    for (;;) {
        const json meal = player.care("feedItem.php", {{"itemTypeId", "101"}});
        const int left = meal["updatedItems"][0]["num"];
        // The number is sent only after the answer has come. So small a write to a pipe is atomic,
        // so the parent can't read half a number, and _exit skips the cleanup inherited from the
        // parent.
        if (write(report, &left, sizeof left) != sizeof left) _exit(1);
    }
}

TEST(Trouble, NothingAnsweredIsLostWhenTheServerIsKilled) {
    TestFolder folder;
    common::Clock clock(1'800'000'000);
    auto server = std::make_unique<server::Server>(server::Server::Options{folder.path, CONTENT, &clock});
    // The local variable doesn't hide the namespace, since a name before :: is looked up only
    // among namespaces and types.
    const int woolTimeAdd = server::Content(CONTENT).data.cropTypeList.find(101)->woolTimeAdd;
    Player account(*server);
    account.begin(R"({"pets": [{"adult": true}], "items": [[101, 3200]]})");
    const int food = countOf(account.login(), 101);
    // Closed before the first fork, so the child neither inherits an open server nor shares the
    // folder with one.
    server.reset();

    std::mt19937 random(7);
    int left = food;
    for (int round = 0; round < 12; ++round) {
        int report[2];
        ASSERT_EQ(pipe(report), 0);
        const pid_t child = fork();
        if (child == 0) feedForEver(folder, clock, account, report[1]);
        // While the parent holds the write end too, the reads below would never see the end of the
        // pipe, and the draining loop would hang.
        close(report[1]);
        // It dies somewhere within its first hundred meals or so.
        const int meals = std::uniform_int_distribution(0, 100)(random);
        for (int i = 0; i < meals && read(report[0], &left, sizeof left) == sizeof left; ++i) {
        }
        // Up to 3 ms more, so that the kill meets the child at different points of a meal.
        usleep(std::uniform_int_distribution(0, 3000)(random));
        kill(child, SIGKILL);
        // The folder may be reopened only when the child is truly gone.
        waitpid(child, nullptr, 0);
        // What the child wrote stays in the pipe after its death, so this brings left to the last
        // report.
        while (read(report[0], &left, sizeof left) == sizeof left) {
        }
        close(report[0]);

        server::Server reopened({folder.path, CONTENT, &clock});
        Player player(reopened);
        player.userId = account.userId;
        player.secretKey = account.secretKey;
        const json farm = player.login();
        const int kept = countOf(farm, 101);
        // After a last report of 3150, both 3150 and 3149 pass: the kill can fall between storing
        // a meal and reporting it.
        EXPECT_LE(kept, left);     // all that was answered is there,
        EXPECT_GE(kept, left - 1); // and at most one request that was not,
        int inSlots = 0;           // each of them whole.
        for (const json& slot : farm["updatedInventories"])
            if (slot["itemTypeId"] == 101) inSlots += slot["num"].get<int>();
        EXPECT_EQ(inSlots, kept);
        // Counts from the very first meal, over all rounds: 50 meals must have added 50 times
        // woolTimeAdd.
        EXPECT_EQ(farm["ownerPets"][0]["woolGrowingTime"], (food - kept) * woolTimeAdd);
    }
    // Keeps the test from passing when the children hardly got to feed at all.
    EXPECT_LT(left, food - 100);
}

TEST(Trouble, AMistakeInTheContentIsReportedWithItsLine) {
    TestFolder folder;
    std::filesystem::create_directories(folder.path);
    std::ofstream(folder.path / "confList.json") << R"([
        {"name": "FIELD_PRICE", "value": "much"},
        {"name": "FIELD_PRICE"},
        {"name": 7, "value": 7},
        {"name": "AD_REWARD", "value": [{"attr": "candy", "id": 8, "amount": 1}]},
        7
    ])";
    std::ofstream(folder.path / "charmBattleList.json") << R"([{"name": "BATTLE_PRIZE", "value": 5}])";
    const std::string place = (folder.path / "confList.json:").string();
    const std::vector<std::string> mistakes = server::Content(folder.path).mistakes;
    // Exactly one match each, so a message reported twice fails, while further mistakes in the
    // list do no harm.
    for (const char* mistake :
         {"2: FIELD_PRICE should be a whole number, not \"much\"", "3: should have a name and a value",
          "4: should have a name and a value", "5: AD_REWARD[0].attr should be a known word, not \"candy\""})
        EXPECT_EQ(std::ranges::count(mistakes, place + mistake), 1) << mistake;
    const std::string battle = (folder.path / "charmBattleList.json:").string();
    EXPECT_EQ(std::ranges::count(mistakes, battle + "1: BATTLE_PRIZE is read by nobody"), 1);
}

struct HttpAnswer {
    long status = 0; // 0 when it broke off
    std::string body;
};

HttpAnswer askOverHttp(const std::string& url, const std::string& post = "") {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    HttpAnswer answer;
    curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
    // Keeps proxy settings from the environment away from these local requests.
    curl_easy_setopt(curl.get(), CURLOPT_NOPROXY, "*");
    // libcurl keeps only the pointer, so post has to live until the transfer is over.
    if (!post.empty()) curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, post.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &answer.body);
    // The plus turns the lambda into a plain function pointer, which a variadic function like
    // curl_easy_setopt needs. libcurl passes 1 as the size, so count is the number of bytes;
    // returning another number would abort the transfer.
    curl_easy_setopt(
        curl.get(), CURLOPT_WRITEFUNCTION,
        +[](const char* bytes, std::size_t, std::size_t count, std::string* body) {
            body->append(bytes, count);
            return count;
        });
    if (curl_easy_perform(curl.get()) == CURLE_OK)
        curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &answer.status);
    return answer;
}

TEST(Trouble, FaultsAreInjectedOverHttp) {
    TestFolder folder;
    server::Server server({folder.path, CONTENT});
    std::optional<server::HttpListener> http(server);
    const std::string url = http->url(), account = url + "generateGuestID.php";
    const std::string query = "p=" + common::urlEncode(server.keys().requestCipher().encrypt(""));
    const auto ask = [&] { return askOverHttp(account + "?" + query); };

    EXPECT_EQ(json::parse(ask().body)["state"], "ok");
    // The url already ends in a slash, so this also checks that a doubled one is accepted.
    EXPECT_EQ(json::parse(askOverHttp(url + "/generateGuestID.php", query).body)["state"], "ok");
    for (const char* notOurs : {"", "?p=nonsense"}) // any web page could send them
        EXPECT_EQ(askOverHttp(account + notOurs).status, 400) << notOurs;
    EXPECT_EQ(askOverHttp(url + "metadata/metadata_ja.md5?2026012026").body.size(), 32u);

    // 200 comes last so that the faults below start from normal answers.
    for (const int status : {404, 503, 605, 200}) {
        EXPECT_TRUE(server.command("status " + std::to_string(status)));
        EXPECT_EQ(ask().status, status);
    }
    server.command("fault damaged");
    // With exceptions turned off, parse gives back a discarded value for broken JSON.
    EXPECT_TRUE(json::parse(ask().body, nullptr, false).is_discarded());
    server.command("fault cutOff");
    EXPECT_EQ(ask().status, 0);
    server.command("fault delay 0.2");
    const auto before = std::chrono::steady_clock::now();
    EXPECT_EQ(ask().status, 200);
    // Only a lower bound, so a slow machine can't fail it.
    EXPECT_GE(std::chrono::steady_clock::now() - before, std::chrono::milliseconds(200));
    http.reset();
    EXPECT_EQ(ask().status, 0);
}

}
