#pragma once
#include "common/Token.h"
#include "lanholm/network/CurlThread.h"
#include "lanholm/network/Http.h"

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

namespace Lanholm {

class Worker;

// The asynchronous HTTP client. A request's handler is called exactly once, in a later frame, also on
// failure. A caller that may be destroyed first wraps the handler with Game::whileRunning.
class AsyncURL {
public:
    using Handler = std::function<void(const HttpAnswer&)>;
    using Headers = std::vector<std::pair<std::string, std::string>>;
    using Progress = std::function<void(std::size_t total, std::size_t done)>;
    using Server = std::function<HttpAnswer(const HttpRequest&)>;

    explicit AsyncURL(Worker& worker);
    ~AsyncURL();

    // The parameters are appended verbatim as the query string; long ones are sent as a POST body.
    void HTTPQueryAsync(std::string url, Handler handler, const std::string& parameters = {},
                        Headers headers = {});
    // Downloads a file with no time limit unless it stalls; returns the id for `stop`.
    int download(std::string url, std::size_t sizeLimit, Progress progress, Handler handler);
    // Cancels a transfer; no handler is called any more.
    void stop(int id);
    void stopAll();

    // Routes URLs with this prefix to an in-process server, asynchronously but without a socket. The last
    // matching prefix wins.
    void answerBy(std::string prefix, Server server);

    // Off: every request fails, including pending ones.
    void setOnline(bool on);
    // Every answer comes so much later. A headless clock doesn't wait for it, as it does for a quick one.
    void setLatency(float seconds) { latency_ = seconds; }

private:
    struct Waiting {
        Handler handler;
        Progress progress;
        common::Token busy; // so that a headless clock waits for the answer
    };
    int send(HttpRequest request, const TransferLimits& limits, Progress progress, Handler handler);
    const Server* serverFor(const std::string& url) const;
    void postAnswer(int id, HttpAnswer answer); // from any thread
    void finish(int id, const HttpAnswer& answer);
    void handOver(int id, const HttpAnswer& answer);

    Worker& worker_;
    std::unordered_map<int, Waiting> waiting_;
    std::vector<std::pair<std::string, Server>> servers_;
    int lastId_ = 0;
    bool online_ = true;
    float latency_ = 0;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    CurlThread curl_;
};

}
