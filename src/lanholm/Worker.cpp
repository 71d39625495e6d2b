/*
 * Runs queued jobs one after another on a background thread and hands their callbacks to the main
 * thread. `add` queues a task, `loop` moves it to `current_`, and `post` ties each callback to
 * that task's `wanted`.
 */
#include "lanholm/Worker.h"

#include "common/Log.h"
#include "engine/Engine.h"

namespace Lanholm {

Worker::Worker()
    : thread_([this] { loop(); }) {}

Worker::~Worker() {
    {
        const std::lock_guard lock(mutex_);
        ended_ = true;
        waiting_.clear();
    }
    changed_.notify_one();
    thread_.join();
}

void Worker::post(std::function<void()> f) const {
    engine::Engine::get().post([f = std::move(f), wanted = current_.wanted] {
        // Checked only when the callback's turn comes, so results forgotten after posting are
        // dropped too.
        if (!wanted.expired()) f();
    });
}

void Worker::add(std::function<void()> f) {
    {
        const std::lock_guard lock(mutex_);
        waiting_.push_back({std::move(f), engine::Engine::get().working(), wanted_});
    }
    changed_.notify_one();
}

void Worker::loop() {
    while (true) {
        {
            std::unique_lock lock(mutex_);
            changed_.wait(lock, [this] { return ended_ || !waiting_.empty(); });
            if (ended_) return;
            current_ = std::move(waiting_.front());
            waiting_.pop_front();
        }
        try {
            current_.f();
        } catch (const std::exception& e) {
            common::log(std::string("error in the background: ") + e.what());
            post([unfinished = std::move(current_.f)] {}); // whose captures end on the main thread too
        }
        // Releases the busy token before the next wait, or an idle worker would still count as
        // working.
        current_ = {};
    }
}

}
