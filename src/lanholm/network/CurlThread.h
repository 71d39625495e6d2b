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

// What a transfer may take. Beyond it, it fails.
struct TransferLimits {
    std::size_t bytes = 16 << 20;
    int seconds = 30;        // in all; 0: as long as it goes on
    int stalledSeconds = 20; // without a byte
};

// The thread on which requests travel over the network, any number at once. Connections are kept for the next
// request to the same server.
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
    void stop(int id); // without an answer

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
    std::map<int, std::unique_ptr<Transfer>> transfers_; // of the thread alone
    std::mutex mutex_;
    std::vector<Order> orders_;
    bool ended_ = false;
    std::thread thread_;
};

}
