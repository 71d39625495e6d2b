#pragma once
#include "common/Token.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace Lanholm {

// A background thread with a FIFO job queue, for work that would block the frame loop.
class Worker {
public:
    Worker();
    ~Worker(); // finishes the current job and drops the rest
    Worker(const Worker&) = delete;

    // Runs `work` on the thread; `done` gets its result on the main thread in a later frame.
    template <class Work, class Done> void run(Work work, Done done) {
        add([this, work = std::move(work), done = std::move(done)]() mutable {
            auto result = work();
            // Moved, so that its captures, such as a node, are never destroyed on this thread.
            post([done = std::move(done), result = std::move(result)] { done(result); });
        });
    }
    void run(std::function<void()> work) { add(std::move(work)); }
    // For a job to report progress: f runs on the main thread in a later frame.
    void post(std::function<void()> f) const;
    // Discards the callbacks of all jobs queued so far.
    void forgetResults() { wanted_ = std::make_shared<bool>(true); }

private:
    struct Task {
        std::function<void()> f;
        common::Token busy; // so that a headless clock waits for the job
        std::weak_ptr<bool> wanted;
    };
    void add(std::function<void()> f);
    void loop();

    std::shared_ptr<bool> wanted_ = std::make_shared<bool>(true);
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Task> waiting_;
    bool ended_ = false;
    Task current_; // worker thread only
    std::thread thread_;
};

}
