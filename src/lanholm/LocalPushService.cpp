/*
 * Shows desktop notifications at their due times from a thread of its own. The public calls change
 * the map of pending pushes under the mutex, while `loop` waits for the earliest, hands it to
 * `launch_` and erases it. Pushes still pending at destruction are dropped.
 */
#include "lanholm/LocalPushService.h"

namespace Lanholm {

LocalPushService::LocalPushService(Launch launch)
    : launch_(std::move(launch))
    , thread_([this] { loop(); }) {}

LocalPushService::~LocalPushService() {
    {
        const std::lock_guard lock(mutex_);
        ended_ = true;
    }
    changed_.notify_one();
    thread_.join();
}

void LocalPushService::addPush(int id, double seconds, std::string message) {
    const auto wait = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    {
        const std::lock_guard lock(mutex_);
        pushes_[id] = {Clock::now() + wait, std::move(message)};
    }
    changed_.notify_one();
}

void LocalPushService::cancelPush(int id) {
    // The loop needn't be woken: at worst it wakes at the old time and searches the map afresh.
    const std::lock_guard lock(mutex_);
    pushes_.erase(id);
}

void LocalPushService::cancelAllPush() {
    const std::lock_guard lock(mutex_);
    pushes_.clear();
}

void LocalPushService::loop() {
    std::unique_lock lock(mutex_);
    while (!ended_) {
        const auto next = std::min_element(pushes_.begin(), pushes_.end(), [](const auto& a, const auto& b) {
            return a.second.time < b.second.time;
        });
        if (next == pushes_.end()) {
            changed_.wait(lock);
        } else if (const Clock::time_point time = next->second.time; time > Clock::now()) {
            // `time` is a copy because the wait releases the mutex, and the entry may be erased
            // meanwhile.
            changed_.wait_until(lock, time);
        } else {
            // Passed as the title, where markup isn't interpreted: it may contain a name that a player chose.
            launch_({"notify-send", "--app-name=Lanholm", "--", next->second.message});
            pushes_.erase(next);
        }
    }
}

}
