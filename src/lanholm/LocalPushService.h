#pragma once
#include "lanholm/Launch.h"

#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

namespace Lanholm {

// Local notifications, which the desktop shows while the game is in the background.
class LocalPushService {
public:
    explicit LocalPushService(Launch launch);
    ~LocalPushService();
    LocalPushService(const LocalPushService&) = delete;

    // Schedules a notification, replacing one with the same id.
    void addPush(int id, double seconds, std::string message);
    void cancelPush(int id);
    void cancelAllPush();

private:
    using Clock = std::chrono::system_clock; // keeps running during system sleep
    struct Push {
        Clock::time_point time;
        std::string message;
    };
    void loop();

    const Launch launch_;
    std::mutex mutex_;
    std::condition_variable changed_;
    std::map<int, Push> pushes_;
    bool ended_ = false;
    std::thread thread_; // needed because no frames run in the background
};

}
