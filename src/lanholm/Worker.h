#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace Lanholm {

// A thread for what would make the frame loop wait: one piece of work after the other, in order.
class Worker {
public:
    Worker();
    ~Worker(); // ends what is under way and drops the rest
    Worker(const Worker&) = delete;

    // Does the work; `done` gets its result in a later frame.
    template <class Work, class Done> void run(Work work, Done done) {
        add([this, work = std::move(work), done = std::move(done)]() mutable {
            auto result = work();
            // Moved, so that what it holds, such as a node, never ends on this thread.
            tell([done = std::move(done), result = std::move(result)] { done(result); });
        });
    }
    // For the work itself, to tell how far it is: f runs in a later frame.
    void tell(std::function<void()> f) const;
    // Nothing more is told of the work given so far.
    void forgetResults() { wanted_ = std::make_shared<bool>(true); }

private:
    struct Task {
        std::function<void()> f;
        std::shared_ptr<void> busy; // so that a headless clock waits for it
        std::weak_ptr<bool> wanted;
    };
    void add(std::function<void()> f);
    void loop();

    std::shared_ptr<bool> wanted_ = std::make_shared<bool>(true);
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Task> waiting_;
    bool ended_ = false;
    Task underWay_; // of the thread alone
    std::thread thread_;
};

}
