#include "server/Server.h"

#include "common/Url.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

namespace {

// A server with so many new farms, kept in memory so that the disk's pace doesn't hide the server's.
class Crowd {
public:
    explicit Crowd(std::int64_t accounts) {
        while (std::ssize(logins_) < accounts) {
            server_.setPlan("{}");
            const auto account = nlohmann::json::parse(ask("generateGuestID.php", ""));
            logins_.push_back("userId=" + account["guestUserID"].dump() +
                              "&secretKey=" + account["key"].get<std::string>());
            ask("getOwnerData.php", logins_.back()); // a first login writes more than those that are timed
        }
    }
    ~Crowd() { std::filesystem::remove_all(folder_); }

    std::string ask(const std::string& endpoint, const std::string& query) {
        return server_
            .answer({endpoint, "p=" + common::urlEncode(server_.keys().requestCipher().encrypt(query))})
            .body;
    }
    const std::string& nextPlayer() { return logins_[(turn_ += 7919) % logins_.size()]; }

private:
    const std::filesystem::path folder_ = "/dev/shm/lanholm-bench-" + common::randomToken();
    server::Server server_{{folder_, "assets/data"}};
    std::vector<std::string> logins_;
    std::size_t turn_ = 0;
};

// A request should cost the same among 100 accounts and among 10,000, within 1.25 times.
void ServerRequest(benchmark::State& state, const char* endpoint, const char* parameters) {
    static std::map<std::int64_t, Crowd> crowds;
    Crowd& crowd = crowds.try_emplace(state.range(0), state.range(0)).first->second;
    for (auto _ : state)
        if (crowd.ask(endpoint, crowd.nextPlayer() + parameters).find(R"("state":"ok")") == std::string::npos)
            state.SkipWithError("refused");
}
BENCHMARK_CAPTURE(ServerRequest, login, "getOwnerData.php", "")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(ServerRequest, visit, "getFriendData.php", "&friendId=1050")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(ServerRequest, search, "getFriendData.php", "&externalId=koharu")->Arg(100)->Arg(10'000);

}
