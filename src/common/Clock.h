#pragma once
#include <atomic>
#include <cstdint>
#include <string>

namespace common {

// The time as game and server know it: the device's own, or one that stands still until it is moved.
// Both can be moved on, so that a test or a tester need not wait for a sheep to get hungry.
class Clock {
public:
    // Follows the device's clock.
    Clock() = default;
    // Stands still at this time.
    explicit Clock(double standingAt)
        : follows_(false)
        , offset_(standingAt) {}

    // Seconds since 1970, with their fraction.
    double now() const;
    std::int64_t seconds() const;
    void advance(double seconds) { offset_ += seconds; }

private:
    const bool follows_ = true;
    std::atomic<double> offset_ = 0;
};

// "YYYY-MM-DD hh:mm:ss" in local time, as records carry it.
std::string dateText(std::int64_t seconds);

}
