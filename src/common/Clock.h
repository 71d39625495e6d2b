#pragma once
#include <atomic>
#include <cstdint>
#include <string>

namespace common {

// The clock of game and server: the system clock, or a frozen one. Both can be advanced, so that a test or a
// tester need not wait for a sheep to get hungry.
class Clock {
public:
    // Follows the system clock.
    Clock() = default;
    // Frozen at this time.
    explicit Clock(double standingAt)
        : follows_(false)
        , offset_(standingAt) {}

    // Unix time in seconds, with fraction.
    double now() const;
    std::int64_t seconds() const;
    // Seconds since an arbitrary moment. Setting the device's clock back doesn't change them.
    double uptime() const;
    void advance(double seconds);

private:
    const bool follows_ = true;
    std::atomic<double> offset_ = 0, advanced_ = 0;
};

// "YYYY-MM-DD hh:mm:ss" in local time, as records carry it.
std::string dateText(std::int64_t seconds);

}
