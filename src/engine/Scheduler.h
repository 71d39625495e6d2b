#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Repeating timers, each fired at most once per frame.
class Scheduler {
public:
    using Id = int;

    // f(seconds since its last call); 0 seconds: every frame. The first call comes after the first interval.
    Id add(std::function<void(float)> f, float seconds);
    void stop(Id id);
    void step(float seconds);

private:
    struct Entry {
        Id id;
        float interval, wait;
        std::function<void(float)> f;
        float passed = 0;
        bool stopped = false;
    };
    std::vector<std::shared_ptr<Entry>> entries_; // shared: one may stop itself inside its call
    Id last_ = 0;
};

}
