#pragma once
#include "lanholm/network/Http.h"

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace Lanholm {

// A transfer that exceeds these limits fails.
struct TransferLimits {
    std::size_t bytes = 16 << 20;
    int seconds = 30;        // total timeout; 0: none
    int stalledSeconds = 20; // without a byte
};

// The network thread: runs any number of concurrent requests, and reuses connections.
class CurlThread {
public:
    // Both are called on that thread.
    struct Listener {
        std::function<void(int id, HttpAnswer answer)> ended;
        std::function<void(int id, std::size_t total, std::size_t done)> progress;
    };

    explicit CurlThread(Listener listener);
    ~CurlThread();
    CurlThread(const CurlThread&) = delete;

    void start(int id, HttpRequest request, const TransferLimits& limits);
    void stop(int id); // without a callback

private:
    class Transfer;
    struct Order {
        int id;
        std::unique_ptr<Transfer> start; // null: stop
    };
    void give(Order order);
    void loop();
    void carryOut(std::vector<Order> orders);
    void reportEnded();

    const Listener listener_;
    void* const multi_;
    std::map<int, std::unique_ptr<Transfer>> transfers_; // used by the thread alone
    std::mutex mutex_;
    std::vector<Order> orders_;
    bool ended_ = false;
    std::thread thread_;
};

}
