#pragma once
#include "common/Url.h"
#include "server/Server.h"

#include <nlohmann/json.hpp>

#include <unistd.h>

using nlohmann::json;

inline const std::filesystem::path CONTENT = "assets/data";
inline const std::string VETERAN = "tests/plans/veteran.json";

// A folder that is missing at first, and gone after the test.
struct TestFolder {
    std::filesystem::path path = "/dev/shm/Anna's farm " + std::to_string(getpid());
    TestFolder() { std::filesystem::remove_all(path); }
    ~TestFolder() { std::filesystem::remove_all(path); }
};

// The new total of an item in an answer; -1 when it did not change.
inline int total(const json& answer, int itemTypeId) {
    for (const json& item : answer.value("updatedItems", json::array()))
        if (item["itemTypeId"] == itemTypeId) return item["num"];
    return -1;
}

inline std::string errorOf(const json& answer) { return answer.value("error", "none"); }

// Sends requests as the game does.
class Player {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    explicit Player(server::Server& server)
        : server_(server) {}

    json ask(const std::string& name, const Parameters& parameters = {}) {
        std::string query;
        for (const auto& [key, value] : parameters) query += key + "=" + common::urlEncode(value) + "&";
        if (!loginKey.empty()) query += "loginKey=" + loginKey;
        const std::string encrypted = server_.keys().requestCipher().encrypt(query);
        const auto response = server_.answer({"/" + name, "p=" + common::urlEncode(encrypted), ""});
        EXPECT_EQ(response.status, 200) << name;
        json answer = json::parse(response.body);
        // Lists that only the news have: the game takes them as it takes the answer's own.
        if (answer["state"] == "ok" && answer.contains("reloadInfo"))
            answer.insert(answer["reloadInfo"].begin(), answer["reloadInfo"].end());
        return answer;
    }

    // Expects "ok".
    json get(const std::string& name, const Parameters& parameters = {}) {
        json answer = ask(name, parameters);
        EXPECT_EQ(answer["state"], "ok") << name << " " << answer;
        return answer;
    }

    json login() {
        const json answer = ask("getOwnerData.php", {{"userId", userId}, {"secretKey", secretKey}});
        loginKey = answer.value("loginKey", "");
        return answer;
    }

    // A new player at the end of the tutorial.
    json begin() {
        createAccount();
        EXPECT_EQ(login()["state"], "tutorial");
        get("initializeUser.php", {{"userId", userId}, {"petName", "もも"}, {"reset", "false"}});
        return login();
    }

    // A new player as the plan says (server/model/Plan.h): JSON text or the name of a file.
    json begin(const std::string& plan) {
        server_.setPlan(plan);
        createAccount();
        return login();
    }

    // A command for the player's first sheep.
    json care(const std::string& name, Parameters parameters = {}) {
        parameters.insert(parameters.end(), {{"userId", userId},
                                             {"farmId", "1"},
                                             {"petId", "0"},
                                             {"actorUserId", userId},
                                             {"healUserId", userId}});
        return ask(name, parameters);
    }

    std::string userId, secretKey, loginKey;

private:
    void createAccount() {
        const json account = get("generateGuestID.php");
        userId = std::to_string(account["guestUserID"].get<int>());
        secretKey = account["key"];
    }

    server::Server& server_;
};

// A server whose clock stands still and whose chance is fixed, and a player who has yet to begin.
struct ServerTest : testing::Test {
    TestFolder folder;
    common::Clock clock{1'800'000'000};
    server::Server server{{folder.path, CONTENT, &clock, 1}};
    Player player{server};
};
