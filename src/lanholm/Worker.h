#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace Lanholm {

// A thread for what would make the frame loop wait: one piece of work after the other, in order. Results go
// back through Engine::post.
class Worker {
public:
    Worker();
    ~Worker(); // ends what is under way and drops the rest
    Worker(const Worker&) = delete;

    void run(std::function<void()> work);

private:
    struct Work {
        std::function<void()> f;
        std::shared_ptr<void> busy; // so that a headless clock waits for it
    };
    void loop();

    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Work> waiting_;
    bool ended_ = false;
    std::thread thread_;
};

}
