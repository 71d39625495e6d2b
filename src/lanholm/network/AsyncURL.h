#pragma once
#include "lanholm/network/CurlThread.h"
#include "lanholm/network/Http.h"

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

namespace Lanholm {

class Worker;

// The way to the servers. A request travels in the background; its handler is called once, in a later frame,
// also when there was no answer. Whoever may end before the answer comes wraps the handler with
// Game::whileRunning.
class AsyncURL {
public:
    using Handler = std::function<void(const HttpAnswer&)>;
    using Headers = std::vector<std::pair<std::string, std::string>>;
    using Progress = std::function<void(std::size_t total, std::size_t done)>;
    using Server = std::function<HttpAnswer(const HttpRequest&)>;

    explicit AsyncURL(Worker& worker);
    ~AsyncURL();

    // The parameters go behind "?" as they stand, long ones as the body of a POST.
    void HTTPQueryAsync(std::string url, Handler handler, const std::string& parameters = {},
                        Headers headers = {});
    // A file of any duration, as long as it goes on; returns what `stop` takes.
    int download(std::string url, std::size_t sizeLimit, Progress progress, Handler handler);
    // No handler is called any more.
    void stop(int id);
    void stopAll();

    // Addresses that begin so are answered by this server, in the background but without a socket. Of two
    // that fit, the later one does.
    void answerBy(std::string prefix, Server server);

    // Off: every request fails, those under way too.
    void setOnline(bool on);

private:
    struct Waiting {
        Handler handler;
        Progress progress;
        std::shared_ptr<void> busy; // so that a headless clock waits for the answer
    };
    int send(HttpRequest request, const TransferLimits& limits, Progress progress, Handler handler);
    const Server* serverFor(const std::string& url) const;
    void postAnswer(int id, HttpAnswer answer); // from any thread
    void finish(int id, const HttpAnswer& answer);

    Worker& worker_;
    std::unordered_map<int, Waiting> waiting_;
    std::vector<std::pair<std::string, Server>> servers_;
    int lastId_ = 0;
    bool online_ = true;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    CurlThread curl_;
};

}
